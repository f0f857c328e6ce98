/**
 * Query parameters in the text of an address, which may be a bare query string. Names are plain
 * words that need no encoding.
 */

/** The first value of the parameter; a value that cannot be decoded counts as missing. */
export function getParameter(url: string, name: string): string | undefined {
  const value = occurrence(name).exec(url)?.[2];
  if (value === undefined) return undefined;
  try {
    return decodeURIComponent(value.replaceAll('+', ' '));
  } catch {
    return undefined;
  }
}

/** Whether the parameter is there, be it as a bare flag. */
export function hasParameter(url: string, name: string): boolean {
  return new RegExp(`[?&]${name}(?=[=&;]|$)`).test(url);
}

/** Adds the parameter, whether or not it is there already. */
export function pushParameter(url: string, name: string, value: string): string {
  if (encodeURIComponent(name) !== name) {
    throw new Error('Programming error: parameter name should be URL-safe without encoding.');
  }
  const [address, fragment] = url.split('#');
  const parameter = `${url.includes('?') ? '&' : '?'}${name}=${encodeURIComponent(value)}`;
  return address + parameter + (fragment === undefined ? '' : `#${fragment}`);
}

export function replaceParameter(url: string, name: string, value: string): string {
  const replacement = `${name}=${encodeURIComponent(value)}`;
  return url.replace(occurrence(name), (_, separator) => separator + replacement);
}

/** A bare flag of that name stays as it is. */
export function setParameter(url: string, name: string, value: string): string {
  return hasParameter(url, name)
    ? replaceParameter(url, name, value)
    : pushParameter(url, name, value);
}

export function deleteParameter(url: string, name: string): string {
  return url.replace(occurrence(name), '').replace(/^&/, '?');
}

function occurrence(name: string): RegExp {
  return new RegExp(`([?&])${name}=([^&#;]+)`);
}
