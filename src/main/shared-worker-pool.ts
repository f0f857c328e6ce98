/** The evaluation threads that all calculators of the page share: 4, or `nworkers` of the query. */
import { getParameter } from '#lib/urlparser';
import { WorkerPool } from '#worker/workerpool';

const wanted = getParameter(globalThis.location?.search ?? '', 'nworkers');

const sharedWorkerPool = new WorkerPool(wanted ? Number.parseInt(wanted, 10) : 4);
export default sharedWorkerPool;
