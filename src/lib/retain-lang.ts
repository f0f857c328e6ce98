/** Keeps the interface language in links to the site's own pages. */

import { getParameter, setParameter } from '#lib/urlparser';
import { site } from '#settings';

export function retainLang(url: string, language = getPageLanguage()): string {
  const staysAsItIs =
    url === '' ||
    language === '' ||
    /lang=[a-z]+/i.test(url) ||
    site.serviceHosts.split(' ').some((host) => url.includes(host)) ||
    domainNotLumaro(url);
  return staysAsItIs ? url : setParameter(url, 'lang', language);
}

/** Whether the address leads to another site. Only a leading slash makes it relative. */
export function domainNotLumaro(url: string): boolean {
  if (url.startsWith('/')) return false;
  const host = /^(?:https?:)?(?:\/\/)?([^\s/?]*)/i.exec(url)?.[1] ?? '';
  return host !== site.domain && !host.endsWith(`.${site.domain}`);
}

function getPageLanguage(): string {
  return getParameter(globalThis.location?.search ?? '', 'lang') ?? '';
}
