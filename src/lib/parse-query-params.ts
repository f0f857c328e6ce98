/** The query string of the page: each key with its value, or with true when it has none. */
export function getQueryParams(): Map<string, string | true> {
  const query = globalThis.location?.search.replace(/^\?/, '') ?? '';
  return new Map(
    query.split('&').map((part) => {
      const [key, ...values] = part.split('=');
      return [key, values.length === 1 ? decode(values[0]) : true];
    }),
  );
}

/** A value that is no valid percent-encoding stays as typed. */
function decode(value: string): string {
  try {
    return decodeURIComponent(value);
  } catch {
    return value;
  }
}
