/** The address from which evaluation threads start. */
import { site } from '#settings';
import program from '#worker_src';

/** Absent where the platform has no threads or gives a text no address. */
export function createWorkerURL(): string | undefined {
  if (typeof Worker === 'undefined') return undefined;
  if (program === '') return site.workerProgram;
  try {
    return URL.createObjectURL(new Blob([program], { type: 'text/javascript' }));
  } catch {
    return undefined;
  }
}
