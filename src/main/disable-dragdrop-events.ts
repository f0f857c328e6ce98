/** Keeps the browser from opening a file that is dropped on the page. */
const events = ['drag', 'dragend', 'dragenter', 'dragover', 'dragleave', 'drop'].join(' ');

export function disableDragDropEvents(elements: JQuery<HTMLElement | Document>): void {
  elements.on(events, (event) => {
    event.preventDefault();
    event.stopPropagation();
  });
}
