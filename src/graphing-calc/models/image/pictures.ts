/** Loads the pictures of images. */

export interface PictureHandlers {
  onLoad: () => void;
  onError: () => void;
}

/** A new picture, which starts to load. There is none where there is no page. */
export function loadPicture(
  address: string,
  { onLoad, onError }: PictureHandlers,
): HTMLImageElement | undefined {
  if (typeof Image === 'undefined') return undefined;
  const picture = new Image();
  picture.onerror = onError;
  picture.onload = () => {
    if (picture.naturalWidth !== 1 || picture.naturalHeight !== 1) return onLoad();
    picture.onload = onLoad;
    picture.src = enlargeDot(picture);
  };
  // Otherwise the graph paper could not be read back for screenshots.
  if (!address.startsWith('data:')) picture.crossOrigin = 'anonymous';
  picture.src = address;
  return picture;
}

/** Browsers blur a single pixel that is drawn large, so it becomes four. */
function enlargeDot(picture: HTMLImageElement): string {
  const canvas = document.createElement('canvas');
  canvas.width = 2;
  canvas.height = 2;
  canvas.getContext('2d')?.drawImage(picture, 0, 0, 2, 2);
  return canvas.toDataURL('image/png');
}

/** Loads the picture once more; its handlers hear of the outcome again. */
export function reloadPicture(picture: HTMLImageElement) {
  const { src } = picture;
  picture.src = src;
}

/** Whatever the picture still reports reaches nobody. */
export function abandonPicture(picture: HTMLImageElement | undefined) {
  if (!picture) return;
  picture.onload = null;
  picture.onerror = null;
}
