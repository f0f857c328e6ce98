/** The file whose content a base64 data address holds. */
export default function dataUriToBlob(address: string): Blob {
  const [head, data] = address.split(',');
  const type = /:(.*?);/.exec(head)?.[1] ?? '';
  const bytes = Uint8Array.from(atob(data), (character) => character.charCodeAt(0));
  return new Blob([bytes], { type });
}
