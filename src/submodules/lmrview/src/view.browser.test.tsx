/*
 * Runs the view library against a real page. Each test mounts a tree into a fresh host element,
 * changes local variables that the getters close over, calls `update()` where it needs to, and
 * compares the DOM or a log with what is expected. Nothing reaches the DOM from a changed variable
 * until that call. Warnings are gathered per test in a shared list, which the last test compares
 * as a whole.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import {
  type Attributes,
  addWarningHandler,
  Class,
  const as constant,
  createClass,
  createElement,
  type LMRElement,
  type LMRView,
  mountToNode,
  removeWarningHandler,
  unmountFromNode,
} from '#lmrview';
import { onMount } from './mounting';

let host: HTMLElement;
let warnings: string[];
const keepWarning = (warning: Error) => warnings.push(warning.message);
beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
  warnings = [];
  addWarningHandler(keepWarning);
});
afterEach(() => {
  host.remove();
  removeWarningHandler(keepWarning);
});

/** Mounts what `build` makes as the template of a view without a class of its own. */
function mount(build: () => LMRElement | LMRView): LMRView {
  return mountToNode(createClass({ template: build }), host);
}

// Views log plain names and their elements log names in angle brackets, so the log shows how both
// kinds of hooks interleave. The outer view made by `mount` has no hooks and leaves no trace.
test('mounting, updating and unmounting run the hooks of a tree in a fixed order', () => {
  const log: string[] = [];
  const hooks = ['willMount', 'onMount', 'didMount', 'willUnmount', 'onUnmount', 'didUnmount'];
  const updateHooks = ['willUpdate', 'onUpdate', 'didUpdate'];
  class Logging extends Class<{ name: () => string }> {
    template() {
      const name = this.props.name();
      for (const hook of [...hooks, ...updateHooks]) {
        // Tells whether the nodes stand in the host at the moment the hook runs, which separates
        // steps before the insertion or removal from those after it.
        const place = () => (host.childElementCount > 0 ? 'in' : 'out');
        // Hooks set on the instance from inside the template are early enough, since rendering
        // comes before `willMount`.
        Object.assign(this, { [hook]: () => log.push(`${name} ${hook} ${place()}`) });
      }
      const own = Object.fromEntries(
        [...hooks, ...updateHooks].map((hook) => [hook, () => log.push(`<${name}> ${hook}`)]),
      );
      return createElement('div', own, ...(this.children ?? []));
    }
  }
  // Emptying the log on each reading lets mounting, updating and unmounting be compared
  // separately.
  const takeLog = () => log.splice(0);
  const view = mount(() => (
    <Logging name="a">
      <Logging name="b" />
      <Logging name="c" />
    </Logging>
  ));
  const parentFirst = (hook: string, place: string) =>
    ['a', 'b', 'c'].flatMap((name) => [`${name} ${hook} ${place}`, `<${name}> ${hook}`]);
  // After the nodes have left, the order is reversed twice: children come before their parent, and
  // an element's function before the view's own method.
  const childrenFirst = (hook: string) =>
    ['b', 'c', 'a'].flatMap((name) => [`<${name}> ${hook}`, `${name} ${hook} out`]);
  expect(takeLog()).toEqual([
    ...parentFirst('willMount', 'out'),
    ...parentFirst('onMount', 'in'),
    ...parentFirst('didMount', 'in'),
  ]);
  view.update();
  // At `willUpdate` the view's method comes first, at `onUpdate` the element's function does.
  const before = (name: string) => [
    `${name} willUpdate in`,
    `<${name}> willUpdate`,
    `<${name}> onUpdate`,
    `${name} onUpdate in`,
  ];
  const after = (name: string) => [`<${name}> didUpdate`, `${name} didUpdate in`];
  // Updates nest, unlike mounting: b and c go through all their steps between `onUpdate` and
  // `didUpdate` of a.
  expect(takeLog()).toEqual([
    ...before('a'),
    ...before('b'),
    ...after('b'),
    ...before('c'),
    ...after('c'),
    ...after('a'),
  ]);
  unmountFromNode(host);
  expect(takeLog()).toEqual([
    ...parentFirst('willUnmount', 'in'),
    ...childrenFirst('onUnmount'),
    ...childrenFirst('didUnmount'),
  ]);
});

test('an update reads each getter once and writes only what changed', async () => {
  let reads = 0;
  let title = 'one';
  const read = <T,>(value: T) => {
    reads++;
    return value;
  };
  const view = mount(() => (
    <p
      title={() => read(title)}
      class={() => read({ a: true })}
      style={() => read({ width: '12px' })}
    >
      {() => read('text')}
    </p>
  ));
  // Observing starts after the mount, so the first writes are not counted. Setting an attribute to
  // the value it already has would still give a record, which exposes needless writes.
  const records: MutationRecord[] = [];
  const observer = new MutationObserver((list) => records.push(...list));
  observer.observe(host, { attributes: true, characterData: true, childList: true, subtree: true });
  // `takeRecords` hands over the queued records at once, without waiting for the observer's
  // callback. Records that are not about attributes have a null name and show their type.
  const written = () => observer.takeRecords().map((record) => record.attributeName ?? record.type);
  // Forgets the reads made while mounting. The four getters then give 4 reads after one update and
  // 8 after two.
  reads = 0;
  view.update();
  // The class and style getters return a new object each time, yet nothing is written, because the
  // texts made from them are compared.
  expect([reads, written()]).toEqual([4, []]);
  title = 'two';
  view.update();
  expect([reads, written()]).toEqual([8, ['title']]);
});

test('attributes follow their getters', () => {
  let value: string | number | boolean | undefined;
  const view = mount(() => (
    <div title={() => value} data-fixed="1" class={null} style={{ width: '1px', height: null }} />
  ));
  const div = host.firstElementChild!;
  // Starts and ends with `undefined`, so the attribute is seen absent, added, changed and taken
  // away again. `false` is a value like others and is written as text.
  const seen = [undefined, 'a', false, 0.5, undefined].map((next) => {
    value = next;
    view.update();
    return div.getAttribute('title');
  });
  expect(seen).toEqual([null, 'a', 'false', '0.5', null]);
  // A null class still writes an empty attribute, while a null entry in a style record is left
  // out.
  expect(div.outerHTML).toBe('<div data-fixed="1" class="" style="width:1px"></div>');
});

test('classes that other code has added stay when the own ones change', () => {
  let isOpen = true;
  const view = mount(() => <div class={() => ({ row: true, open: isOpen, shut: !isOpen })} />);
  const div = host.firstElementChild!;
  expect(div.className).toBe('row open');
  div.classList.add('lmr-hovered');
  isOpen = false;
  view.update();
  // The attribute read "row open lmr-hovered" while the last own text was "row open". The names
  // not in the own text are kept and put after the new one.
  expect(div.className).toBe('row shut lmr-hovered');
  div.classList.remove('lmr-hovered');
  isOpen = true;
  view.update();
  expect(div.className).toBe('row open');
});

// `Count` has no check of its own, so its text stays at 1 only because the update stops at `Still`
// above it.
test('a view that should not update keeps all inside it as it is', () => {
  let count = 1;
  class Still extends Class {
    template() {
      return <b title={() => count}>{this.children?.[0] as LMRView}</b>;
    }
    override shouldUpdate() {
      return count > 2;
    }
  }
  class Count extends Class {
    template() {
      return <i>{() => count}</i>;
    }
  }
  const view = mount(() => (
    <Still>
      <Count />
    </Still>
  ));
  const shown = () => [host.querySelector('b')!.title, host.textContent];
  count = 2;
  view.update();
  expect(shown()).toEqual(['1', '1']);
  count = 3;
  view.update();
  expect(shown()).toEqual(['3', '3']);
});

// Inputs have an `onkeydown` property, which takes the handler. For `focusin` the test covers the
// other path, `addEventListener`.
test('handlers receive native events with their element, also events without a slot', () => {
  const received: unknown[] = [];
  mount(() => (
    <input
      onKeydown={(event) => received.push(event.key)}
      onFocusin={(event) => received.push(event.type)}
    />
  ));
  const input = host.querySelector('input')!;
  input.focus();
  input.dispatchEvent(new KeyboardEvent('keydown', { key: 'x' }));
  expect(received).toEqual(['focusin', 'x']);
});

test('misuse is thrown at once', () => {
  const text = (run: () => unknown) => {
    try {
      run();
    } catch (error) {
      return (error as Error).message;
    }
    return 'nothing thrown';
  };
  // Calls `createElement` directly, so the attributes reach the element just as they are given
  // here.
  const bare = (attrs: object, ...children: unknown[]) =>
    text(() => mount(() => createElement('div', attrs as Attributes, ...children)));
  const Empty = createClass({ template: () => createElement('br') });
  const used = createElement('div');
  // Occupies the host for the first case below and gives `used` its node for the remount case.
  mount(() => used);
  // The order of the cases matters: the first needs an occupied host, and the `bare` ones need the
  // free host left by the unmount before them. A mount that throws while rendering has not claimed
  // the host yet.
  expect([
    text(() => mountToNode(Empty, host)),
    text(() => unmountFromNode(document.body)),
    text(() => mountToNode(Empty, document.createTextNode('') as unknown as Element)),
    text(() => mountToNode(Object as never, host)),
    text(() => createElement(3 as never)),
    text(() => new Empty({ size: 'big' })),
    text(() => createClass({ template: () => undefined as never, update() {} })),
    text(() => new (createClass({ template: () => undefined as never }))()),
    text(() => {
      // Frees the host first, as otherwise the error would be about the host. The element keeps
      // its node after leaving the page, so rendering it again throws.
      unmountFromNode(host);
      mount(() => used);
    }),
    bare({ title: undefined }),
    bare({ title: 'x' }),
    bare({ class: () => 3 }),
    bare({ style: () => undefined }),
    bare({ onUpdate: constant(3) }),
  ]).toEqual([
    'This node is already mounted by a view',
    'This node is not mounted by a LMRView',
    'Must pass an HTMLElement for the node',
    'Must pass a LMRView class to be mounted',
    'createElement expects a String or LMRViewClass',
    'The "size" prop must be a function. It is: "big"',
    'Cannot override the update() method',
    'template() must return a LMRElement',
    'Cannot remount a LMRElement',
    'The "title" attr must be a function. It is: undefined',
    'The "title" attr must be a function. It is: "x"',
    'Unsupported type returned from class getter: number',
    'Unsupported type returned from style getter: undefined',
    'The onUpdate attribute does not expect a const for the value',
  ]);
});

test('oddities are warnings', () => {
  let mounts = 0;
  const attrs = { onMount: () => mounts++ };
  // Nested lists are flattened and null is dropped, leaving 1 and "a" as bare values that are
  // shown with a warning. The constant is shown without one.
  const view = mount(() => createElement('div', attrs, [1, [null, 'a']], constant('b')));
  expect(host.textContent).toBe('1ab');
  // Repeats a step that the mount has already taken: the hook does not run again, and the function
  // registered under it causes the warning.
  onMount(view);
  expect(mounts).toBe(1);
  unmountFromNode(host);
  // Updating after the unmount warns and does not throw.
  view.update();
  expect(warnings).toEqual([
    'Text should be a const or a getter: 1',
    'Text should be a const or a getter: "a"',
    'onMount is a one-time binding but was called multiple times',
    'Trying to update view that is not mounted. Ignoring update.',
  ]);
});
