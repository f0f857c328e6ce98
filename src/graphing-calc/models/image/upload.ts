/** Turns files of the user into pictures, through the upload function of the calculator's host. */
import type { ModelController } from '../model-controller';
import { loadPicture } from './pictures';

interface UploadTarget {
  controller: ModelController;
  /** The image whose picture is replaced; absent for new images. */
  id?: string;
}

/** Gives the tokens of the uploads that started, and a message for each file that is no image. */
export function uploadImages({ controller, files, id }: UploadTarget & { files: Iterable<File> }): {
  errors: string[];
  tokens: string[];
} {
  const errors: string[] = [];
  const tokens: string[] = [];
  for (const file of files) {
    if (file.type.includes('image')) {
      tokens.push(uploadImageAndGenerateToken({ controller, file, id }));
    } else {
      const variables = { file: file.name };
      errors.push(controller.s('graphing-calculator-error-image-invalid-file', variables));
    }
  }
  return { errors, tokens };
}

let tokenCounter = 0;

/** The outcome is dispatched with the token, never before the caller knows it. */
export function uploadImageAndGenerateToken({
  controller,
  file,
  id,
}: UploadTarget & { file: File }): string {
  const token = String(tokenCounter++);
  const fail = (error: unknown) =>
    controller.dispatch({ type: 'image-upload-error', token, error });
  const upload = controller.getGraphSettings().config.getProperty('imageUploadCallback');
  upload(file, (error, url = '') => {
    setTimeout(() => {
      if (error) return fail(error);
      const picture = loadPicture(url, {
        onLoad() {
          const size = getGraphSize(picture!.naturalWidth, picture!.naturalHeight);
          const { name } = file;
          controller.dispatch({ type: 'image-upload-success', token, url, ...size, name, id });
        },
        onError: () => fail(''),
      });
    }, 0);
  });
  return token;
}

/** Ten graph units along the longer side, with the shape kept to a tenth. */
function getGraphSize(width: number, height: number): { width: string; height: string } {
  const ratio = Math.max(width, height) / Math.min(width, height) || 1;
  const shorter = String(Math.max(1, Math.round(100 / ratio)) / 10);
  return width < height ? { width: shorter, height: '10' } : { width: '10', height: shorter };
}
