/**
 * What a page and its evaluation threads say to each other. One thread serves several connections;
 * each has statements and settings of its own.
 */
import type { ChangeSet, ChangeSetResult } from '#core/math/change-set';

/** The connection is gone; there is no answer. */
export interface Destroy {
  type: 'destroy';
}

export interface WorkerRequest {
  connectionId: string;
  originalMessage: ChangeSet | Destroy;
}

export interface WorkerAnswer {
  type: 'processChangeSet';
  payload: ChangeSetResult;
}

export interface WorkerReply {
  connectionId: string;
  originalMessage: WorkerAnswer;
  /** When the thread began and ended the work, in milliseconds of wall-clock time. */
  startTime: number;
  endTime: number;
}

/** For the console of a developer. The first one also tells that the program runs. */
export interface Diagnostic {
  log: string;
}

export function isDestroy(message: ChangeSet | Destroy): message is Destroy {
  return 'type' in message;
}
