import { Deadline } from '../deadline';
import { withDeadline } from '../loops';

/**
 * Does the work for one statement. What breaks there must not cost the other statements, and what takes for
 * ever is undefined after so many milliseconds.
 */
export function attempt<Result>(
  id: string,
  work: () => Result,
  instead: () => Result,
  patience = 3000,
): Result {
  try {
    return withDeadline(new Deadline(patience), work);
  } catch (error) {
    console.error(`Evaluating the statement ${id} failed.`, error);
    return instead();
  }
}
