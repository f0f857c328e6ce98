/*
 * Mounts the view on the model of a real calculator and follows two uploads for the hovered
 * picture, one that succeeds and one that fails. The upload callback only records its calls, so
 * the test can look at the button while an upload is pending and then answer it. The steps build
 * on each other: the failure is checked against the picture left by the success.
 */
import 'virtual:icons.css';
import '#styles/main.css';
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { mountToNode, unmountFromNode } from '#lmrview';
import { makeCalculator } from '#main/controller/test-calculator';
import { ClickableImageInfoView } from './clickable_image_info_view';

const host = document.createElement('div');
host.className = 'lmr-calculator-api-container';

afterEach(() => {
  unmountFromNode(host);
  host.remove();
});

test('a chosen file becomes the picture under the pointer, and a failing one changes nothing', async () => {
  const uploads: { name: string; answer: (error: unknown, url?: string) => void }[] = [];
  const { controller, get } = makeCalculator([{ type: 'image', id: 'i', image_url: 'data:,' }], {
    imageUploadCallback: ({ name }: File, answer: (typeof uploads)[number]['answer']) =>
      void uploads.push({ name, answer }),
  });
  const model = get('image', 'i');
  document.body.append(host);
  const props = { controller: () => controller, model: () => model };
  const view = mountToNode(ClickableImageInfoView, host, props);
  // A successful upload only dispatches an action, so the view shows the new address through this
  // subscription.
  controller.subToChanges(() => view.update());
  // The view renders the hovered button before the depressed one, and this relies on that order.
  const [hovered, depressed] = host.querySelectorAll<HTMLElement>(
    '.lmr-clickable-image-info-view [role="button"]',
  );
  const input = hovered.querySelector('input')!;
  const file = new File(['a'], 'a.png');
  // Label, spinner and picture of a button. The last is undefined when no picture element exists.
  const describe = (button: HTMLElement) => [
    button.getAttribute('aria-label'),
    button.querySelector('.lmr-spinner') !== null,
    button.querySelector<HTMLElement>('.lmr-background-image')?.style.backgroundImage,
  ];

  await userEvent.upload(input, file);
  expect(describe(hovered)).toEqual(['Add Hovered Image', true, undefined]);
  uploads[0].answer(undefined, 'data:,a');
  expect(describe(hovered)).toEqual(['Change Hovered Image', false, 'url("data:,a")']);
  expect(describe(depressed)).toEqual(['Add Depressed Image', false, undefined]);

  // The same file once more counts as a new choice.
  await userEvent.upload(input, file);
  uploads[1].answer('too large');
  expect(describe(hovered)).toEqual(['Change Hovered Image', false, 'url("data:,a")']);
  expect(model.clickableInfo).toMatchObject({ hoveredImage: 'data:,a', depressedImage: '' });
  expect(uploads.map(({ name }) => name)).toEqual(['a.png', 'a.png']);
});
