/** Does the work for one statement. What breaks there must not cost the other statements. */
export function attempt<Result>(id: string, work: () => Result, instead: () => Result): Result {
  try {
    return work();
  } catch (error) {
    console.error(`Evaluating the statement ${id} failed.`, error);
    return instead();
  }
}
