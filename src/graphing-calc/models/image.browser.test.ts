/*
 * Loads real pictures, drawn on a canvas, to check how an image reports loading, retrying,
 * replacement and upload. Outcomes of the main picture and of uploads arrive as actions in the
 * controller's queue, while hovered pictures only cause a redraw. Because loading is asynchronous,
 * the tests poll for the next action or redraw, and each expected action is taken off the queue
 * before the next one is looked at.
 */
import { expect, test, vi } from 'vitest';
import * as Image from './image';
import { TestController } from './test-controller';

function makePicture(width: number, height: number, color = 'red'): string {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const ctx = canvas.getContext('2d')!;
  ctx.fillStyle = color;
  ctx.fillRect(0, 0, width, height);
  return canvas.toDataURL('image/png');
}

function start(state: object) {
  const controller = new TestController([{ type: 'image', id: '1', ...state }]);
  return { controller, image: controller.get('image', '1') };
}

/**
 * Takes the oldest action off the queue. While the queue is empty the expectation throws, which
 * makes `waitFor` try again. Since the action is removed, a later check for an empty queue means
 * that nothing more was dispatched.
 */
const nextAction = (controller: TestController) =>
  vi.waitFor(() => {
    const action = controller.actions.shift();
    expect(action).toBeDefined();
    return action!;
  });

test('a picture of one pixel loads as four', async () => {
  const { controller, image } = start({ image_url: makePicture(1, 1) });
  expect(await nextAction(controller)).toEqual({ type: 'image-load-success', id: '1' });
  // The picture's load handler is swapped before the enlarged source is set, so the only success
  // reported is that of the 2 × 2 version.
  expect([image.imageObj?.naturalWidth, image.imageObj?.naturalHeight]).toEqual([2, 2]);
});

test.for(['', 'data:image/png;base64,AAAA'])(
  'the address "%s" fails, and fails again when it is tried again',
  async (image_url) => {
    const { controller, image } = start({ image_url });
    const failure = { type: 'image-load-error', id: '1' };
    expect(await nextAction(controller)).toEqual(failure);
    Image.setLoadStatus(image, 'failed');
    Image.retryLoading(image);
    // The retry goes back to 'loading' but leaves the count at 1, since only 'loaded' resets it.
    expect(image).toMatchObject({ loadStatus: 'loading', failures: 1 });
    expect(await nextAction(controller)).toEqual(failure);
  },
);

test('only the picture whose address changed is loaded again', async () => {
  const { controller, image } = start({
    image_url: makePicture(4, 4),
    clickableInfo: { hoveredImage: makePicture(3, 3) },
  });
  await nextAction(controller);
  // The main picture answers with an action and the hovered one with a redraw, so both have to be
  // awaited before the two are compared.
  await vi.waitFor(() => expect(controller.redraws).toBe(1));
  const [main, hovered] = [image.imageObj, image.hoveredImageObj];
  controller.act(image, () => {
    Image.setClickableInfoProp(image, 'hoveredImage', makePicture(5, 5));
  });
  await vi.waitFor(() => expect(controller.redraws).toBe(2));
  expect(image.imageObj).toBe(main);
  expect(image.hoveredImageObj).not.toBe(hovered);
  expect(image.hoveredImageObj?.naturalWidth).toBe(5);
  expect(controller.actions).toEqual([]);
});

test('a picture that is no longer wanted reports nothing', async () => {
  const { controller, image } = start({ image_url: makePicture(4, 4) });
  controller.act(image, () => Image.setImageURL(image, makePicture(6, 6)));
  await nextAction(controller);
  expect(image.imageObj?.naturalWidth).toBe(6);
  // Changing the address took the handlers off the 4 × 4 picture, so even with time to finish
  // loading it adds no action.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(controller.actions).toEqual([]);
});

// The longer side becomes 10 units. For 400 × 300 the ratio is 4/3, and 100 / (4/3) = 75 tenths
// gives 7.5. For 3000 × 10, 100 / 300 rounds to 0 and is raised to one tenth, so the side never
// becomes 0.
test.for<[number, number, string, string]>([
  [400, 300, '10', '7.5'],
  [300, 400, '7.5', '10'],
  [1, 1, '10', '10'],
  [3000, 10, '10', '0.1'],
])(
  'an uploaded picture of %i × %i pixels is %s × %s units large',
  async ([w, h, width, height]) => {
    const { controller } = start({});
    // The new image reports the outcome of its own loading first. Left in the queue, that action
    // would be mistaken for the result of the upload.
    await nextAction(controller);
    const url = makePicture(w, h);
    controller.settings.config.setProperty(
      'imageUploadCallback',
      (_: File, done: (error: unknown, url: string) => void) => done(null, url),
    );
    const files = [new File([], 'a.png', { type: 'image/png' }), new File([], 'b.txt')];
    const { errors, tokens } = Image.uploadImages({ controller, files, id: '1' });
    expect(errors).toEqual(['graphing-calculator-error-image-invalid-file']);
    // The callback calls `done` at once, but the outcome waits for a timer, so the caller has its
    // tokens before an action names one.
    expect(controller.actions).toEqual([]);
    expect(await nextAction(controller)).toEqual({
      type: 'image-upload-success',
      token: tokens[0],
      url,
      width,
      height,
      name: 'a.png',
      id: '1',
    });
  },
);

test('a picture that cannot be uploaded or read is reported', async () => {
  const { controller } = start({ image_url: makePicture(2, 2) });
  await nextAction(controller);
  // One outcome for each upload: first the host refuses and its error is handed on, then the host
  // gives an address whose picture does not load.
  const outcomes: [unknown, string][] = [
    [true, ''],
    [null, 'data:image/png;base64,AAAA'],
  ];
  controller.settings.config.setProperty(
    'imageUploadCallback',
    (_: File, done: (error: unknown, url: string) => void) => done(...outcomes.shift()!),
  );
  const file = new File([], 'a.png', { type: 'image/png' });
  for (const error of [true, '']) {
    const token = Image.uploadImageAndGenerateToken({ controller, file });
    expect(await nextAction(controller)).toEqual({ type: 'image-upload-error', token, error });
  }
});
