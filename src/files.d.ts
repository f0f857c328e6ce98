/** Files that the build turns into modules. */
declare module 'program:*' {
  const text: string;
  export default text;
}
declare module '*.ftl' {
  const text: string;
  export default text;
}
declare module '*.mp3' {
  const bytes: Uint8Array;
  export default bytes;
}
/**
 * Without a body such a module can be imported, and whatever is taken from it has the type any.
 */
declare module '*.css';
declare module 'virtual:icons.css';
declare module '*.woff2' {
  const dataUrl: string;
  export default dataUrl;
}
