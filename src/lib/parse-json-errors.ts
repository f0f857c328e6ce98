/** The messages of a failed request to the server, in the words that the user gets to read. */
import type { FailedRequest } from '#main/backend';
import { site } from '#settings';

export interface ErrorRecord {
  message: string;
}

/** The body of a failed server call. */
export interface ServerErrorReply {
  errors: ErrorRecord[];
}

export function rawParseJSONErrors({
  status,
  responseText,
}: Partial<FailedRequest>): ErrorRecord[] {
  if (status === 0) return [{ message: 'Connection failed. Check your internet connection?' }];
  // Proxies have limits of their own.
  const message =
    status === 413
      ? 'This graph is too big to be sent. Smaller images may help.'
      : `Unexpected server error. Try again, or e-mail ${site.supportMail}.`;
  return readErrors(responseText) ?? [{ message }];
}

export function parseJSONErrors(failed: Partial<FailedRequest>): string[] {
  return rawParseJSONErrors(failed).map(({ message }) => message);
}

/** Nothing when the body is not of the server's making, such as the error page of a proxy. */
function readErrors(body = ''): ErrorRecord[] | undefined {
  try {
    const { errors } = JSON.parse(body) as ServerErrorReply;
    return Array.isArray(errors) ? errors : undefined;
  } catch {
    return undefined;
  }
}
