/** Turning a request down, in words for the user. */
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import type { Variables } from './messages';

/** Thrown by whatever handles a request; the app writes the answer. */
export class Refusal extends Error {
  /** Status 401 logs the page out, so it is only for visitors who must log in first. */
  constructor(
    readonly status: ContentfulStatusCode,
    readonly messageId: string,
    readonly variables?: Variables,
  ) {
    super(messageId);
  }
}
