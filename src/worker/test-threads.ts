/** For tests: threads that only note what they are told, and answer when the test says so. */
import type { ChangeSet, ChangeSetResult } from '#core/math/change-set';
import type { WorkerRequest } from './messages';

export class FakeThread {
  /** All that were started since the last look. */
  static started: FakeThread[] = [];

  requests: WorkerRequest[] = [];
  isTerminated = false;
  onmessage?: (event: { data: unknown }) => void;
  onerror?: (event: unknown) => void;

  constructor(readonly url: string) {
    FakeThread.started.push(this);
  }

  static takeStarted(): FakeThread[] {
    return FakeThread.started.splice(0);
  }

  postMessage(request: WorkerRequest) {
    this.requests.push(structuredClone(request));
  }

  terminate() {
    this.isTerminated = true;
  }

  /** The change sets that came since the last look. */
  takeChangeSets(): ChangeSet[] {
    return this.requests.splice(0).map((request) => request.originalMessage as ChangeSet);
  }

  post(data: unknown) {
    this.onmessage?.({ data });
  }

  answer(connectionId: string, result: Partial<ChangeSetResult> = {}, time = 0) {
    const payload = { statusChanges: {}, graphChanges: {}, intersectionChanges: {}, ...result };
    const originalMessage = { type: 'processChangeSet', payload };
    this.post({ connectionId, originalMessage, startTime: 100, endTime: 100 + time });
  }
}
