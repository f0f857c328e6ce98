/** The languages that the site's home page speaks. */
export const homepage_languages = [
  'ar',
  'de',
  'en',
  'es',
  'et',
  'fr',
  'id',
  'it',
  'ja',
  'ko',
  'nl',
  'pl',
  'pt-BR',
  'ru',
  'sv-SE',
  'th',
  'tr',
  'vi',
  'zh-CN',
  'zh-TW',
];

export function isHomepageLanguage(code: string): boolean {
  return homepage_languages.includes(code);
}
