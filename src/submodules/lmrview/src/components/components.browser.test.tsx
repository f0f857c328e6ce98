/*
 * Mounts small trees of components into a real page and compares the text, the nodes and the order
 * of hooks with what is expected. Most tests close over plain local variables, change them and
 * call `update()` on the mounted view, since the getters in the tree are read again only then.
 * `Row` writes its hooks into the shared `log`, which tests empty just before the step they look
 * at. The input tests dispatch events on the elements instead, and the last test only calls
 * builders that have to throw.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import {
  Checkbox,
  Class,
  createClass,
  For,
  If,
  IfDefined,
  IfElse,
  Input,
  type LMRElement,
  type LMRView,
  mountToNode,
  Switch,
  SwitchUnion,
  Textarea,
  unmountFromNode,
} from '#lmrview';

let host: HTMLElement;
let log: string[];
beforeEach(() => {
  host = document.body.appendChild(document.createElement('div'));
  log = [];
});
afterEach(() => host.remove());

/**
 * The builder runs as the template of a class made for it, so the view that is returned is the
 * root, and its `update()` reaches the whole tree.
 */
function mount(build: () => LMRElement | LMRView): LMRView {
  return mountToNode(createClass({ template: build }), host);
}

/** Logs what happens to it, and whether its node is in the page then. */
class Row extends Class<{ name: () => string | number }> {
  /**
   * The name is read once for the log, so a row keeps logging under the name it was built with,
   * while the `<li>` gets the getter itself and follows later changes.
   */
  template() {
    const name = this.props.name();
    log.push(`${name} built`);
    for (const hook of [
      'willMount',
      'onMount',
      'didMount',
      'willUnmount',
      'onUnmount',
      'didUnmount',
    ]) {
      // Asked only when a hook runs: 'in' or 'out' then tells whether the hook came before or
      // after the page was changed.
      const place = () => (this.findRootNode().isConnected ? 'in' : 'out');
      Object.assign(this, { [hook]: () => log.push(`${name} ${hook} ${place()}`) });
    }
    Object.assign(this, { didUpdate: () => log.push(`${name} updated`) });
    return <li>{this.props.name}</li>;
  }
}

// Going from 1, 2, 3, 4 to 4, 1, 5, 3, rows 1 and 3 can stay where they are: only 2 leaves, 4
// moves and 5 is new.
test('a list keeps the views of its keys, moves the fewest nodes and shows changed items', () => {
  const names = new Map([1, 2, 3, 4, 5].map((id) => [id, `row ${id}`]));
  let ids = [1, 2, 3, 4];
  const view = mount(() => (
    <For each={() => ids}>
      <ol class={() => `of-${ids.length}`}>{(id: number) => <li>{() => names.get(id)}</li>}</ol>
    </For>
  ));
  const list = host.querySelector('ol')!;
  const nodes = [...list.children];
  const observer = new MutationObserver(() => {});
  observer.observe(list, { childList: true });
  ids = [4, 1, 5, 3];
  // The builder does not run again for key 3, so the new name can only arrive through the getter
  // that looks it up.
  names.set(3, 'third');
  view.update();
  expect([...list.children].map((node) => node.textContent)).toEqual([
    'row 4',
    'row 1',
    'row 5',
    'third',
  ]);
  expect(list.className).toBe('of-4');
  // Position 2 is left out because row 5 has no earlier node. The others must be the very same
  // nodes, not equal copies.
  expect([0, 1, 3].map((at) => nodes.indexOf(list.children[at]))).toEqual([3, 0, 2]);
  // Moving a node that is in the page is recorded as a removal as well, so row 4 shows up here
  // beside row 2, which really left.
  const touched = observer.takeRecords().flatMap((record) => [...record.removedNodes]);
  expect(touched).toEqual([nodes[1], nodes[3]]);
});

test('rows that leave and enter a list run their hooks around the change of the page', () => {
  let names = ['a', 'b', 'c'];
  const view = mount(() => (
    <For each={() => names}>
      <ol>{(name: string) => <Row name={name} />}</ol>
    </For>
  ));
  log = [];
  names = ['d', 'c', 'e'];
  view.update();
  // Each hook runs for all the rows concerned before the next hook starts, and leaving is finished
  // before anything is built. Rows leave last to first and enter first to last. Only 'c' is
  // updated, because new rows have just read their getters.
  expect(log).toEqual([
    'b willUnmount in',
    'a willUnmount in',
    'b onUnmount out',
    'a onUnmount out',
    'b didUnmount out',
    'a didUnmount out',
    'd built',
    'e built',
    'd willMount out',
    'e willMount out',
    'd onMount in',
    'e onMount in',
    'd didMount in',
    'e didMount in',
    'c updated',
  ]);
  expect(host.textContent).toBe('dce');
});

// A refused list must throw before any view is touched, so the page still shows '12' and the next
// bad list is compared with the same old keys.
test('the keys of a list are checked at every read', () => {
  let items: unknown = [1, 2];
  const view = mount(() => (
    <For each={() => items as number[]}>
      <ol>{(item: number) => <li>{item}</li>}</ol>
    </For>
  ));
  const refused: [unknown, string][] = [
    [[3, 3], 'The key: 3 is not unique'],
    [['a'], 'Keys must be the same type. "a" is not a number'],
    [null, '<For each={}> must return an array'],
  ];
  for (const [next, message] of refused) {
    items = next;
    expect(() => view.update()).toThrow(message);
    expect(host.textContent).toBe('12');
  }
  // An empty list does not reset the type of the keys: the first key was a number, so a string is
  // refused even when no row is left.
  items = [];
  view.update();
  items = ['a'];
  expect(() => view.update()).toThrow('Keys must be the same type. "a" is not a number');
});

// Looking such names up in a plain object would find inherited members. The switch has no case
// 'constructor' or '__proto__' and must show nothing, so the text comes from the list alone.
test('names that every record has are ordinary keys and cases', () => {
  let names = ['constructor'];
  const view = mount(() => (
    <div>
      <For each={() => names}>
        <p>{(name: string) => <b>{name}</b>}</p>
      </For>
      {SwitchUnion(() => names[0], { a: () => <i>case a</i> })}
    </div>
  ));
  names = ['__proto__', 'constructor'];
  view.update();
  expect(host.textContent).toBe('__proto__constructor');
});

test('a switch replaces its content in place and only when the key changes', () => {
  let key: string | undefined = 'a';
  const view = mount(() => (
    <ul>
      <Switch key={() => key}>{(name) => (name ? <Row name={name} /> : undefined)}</Switch>
      <li>last</li>
    </ul>
  ));
  expect(host.textContent).toBe('alast');
  log = [];
  // With the key still 'a' this only updates the content, which gives the single 'a updated' at
  // the head of the log.
  view.update();
  key = 'b';
  view.update();
  expect(log).toEqual([
    'a updated',
    'a willUnmount in',
    'a onUnmount out',
    'a didUnmount out',
    'b built',
    'b willMount out',
    'b onMount in',
    'b didMount in',
  ]);
  expect(host.textContent).toBe('blast');
  key = undefined;
  view.update();
  // A switch that shows nothing still holds its place with a hidden node, so the `<ul>` has two
  // children and 'c' can later appear before 'last'.
  expect(host.firstElementChild!.childNodes.length).toBe(2);
  key = 'c';
  view.update();
  expect(host.textContent).toBe('clast');
  log = [];
  unmountFromNode(host);
  expect(log).toEqual(['c willUnmount in', 'c onUnmount out', 'c didUnmount out']);
});

// The update comes from a `didMount` hook, while the rows 'a' and 'b' still wait for their own.
test('views that come and go while the page is being mounted run each hook once', () => {
  let names = ['a', 'b'];
  let view: LMRView | undefined;
  const change = () => {
    names = ['b', 'c'];
    view?.update();
  };
  class Root extends Class {
    template() {
      // Kept from inside the template because the hook needs the view before `mountToNode` has
      // returned it.
      view = this;
      return (
        <div didMount={change}>
          <For each={() => names}>
            <ol>{(name: string) => <Row name={name} />}</ol>
          </For>
        </div>
      );
    }
  }
  mountToNode(Root, host);
  expect(host.textContent).toBe('bc');
  // 'c' enters during the nested update and finishes first, then the outer mounting goes on with
  // 'b'. 'a' has left by then and must not be told that it was mounted.
  expect(log.filter((line) => line.includes('didMount'))).toEqual([
    'c didMount in',
    'b didMount in',
  ]);
});

// The first round changes value 1 to 2: `If` stays true and `IfDefined` stays defined, so both
// only update, while `IfElse` goes from 'not' to 'two', the one row built.
test('conditions build, update and drop their contents', () => {
  type Item = { type: 'note'; text: string } | { type: 'table'; columns: number };
  let value: number | undefined = 1;
  let item: Item | undefined = { type: 'note', text: 'hello' };
  const view = mount(() => (
    <ul>
      <If predicate={() => value}>{() => <Row name="if" />}</If>
      {IfDefined(
        () => value,
        (defined) => (
          <Row name={defined} />
        ),
      )}
      {IfElse(() => value === 2, {
        true: () => <Row name="two" />,
        false: () => <Row name="not" />,
      })}
      {SwitchUnion(
        'type',
        () => item,
      )({
        note: (note) => <Row name={() => note().text} />,
        table: (table) => <Row name={() => table().columns} />,
      })}
    </ul>
  ));
  const seen = [host.textContent];
  for (const [nextValue, nextItem] of [
    [2, { type: 'note', text: 'bye' }],
    [0, { type: 'table', columns: 3 }],
    [undefined, undefined],
  ] as [number | undefined, Item | undefined][]) {
    log = [];
    value = nextValue;
    item = nextItem;
    view.update();
    seen.push(`${host.textContent}, ${log.filter((line) => line.endsWith('built')).length} built`);
  }
  expect(seen).toEqual(['if1nothello', 'if2twobye, 1 built', '0not3, 2 built', 'not, 0 built']);
});

test('text inputs show what their owner made of the typing', () => {
  let text = 'a';
  let isDisabled = false;
  const entered: string[] = [];
  const view = mount(() => (
    <form>
      <Input
        value={() => text}
        onInput={(typed) => {
          text = typed.toUpperCase();
        }}
        onEnterPressed={() => entered.push(text)}
        disabled={() => isDisabled}
        placeholder="name"
      />
      <Textarea value={() => text} onInput={() => {}} />
    </form>
  ));
  const input = host.querySelector('input')!;
  const area = host.querySelector('textarea')!;
  expect([input.value, area.value, input.placeholder, input.tabIndex]).toEqual([
    'a',
    'a',
    'name',
    0,
  ]);
  input.value = 'ab';
  input.dispatchEvent(new InputEvent('input'));
  // This owner ignores typing, so the area goes back to the owner's text. That is 'AB' by now,
  // because both inputs read the same variable.
  area.value = 'ignored';
  area.dispatchEvent(new InputEvent('input'));
  expect([input.value, area.value]).toEqual(['AB', 'AB']);
  input.dispatchEvent(new KeyboardEvent('keypress', { keyCode: 13 }));
  expect(entered).toEqual(['AB']);
  isDisabled = true;
  view.update();
  expect([input.disabled, input.tabIndex]).toEqual([true, -1]);
  isDisabled = false;
  view.update();
  expect([input.disabled, input.tabIndex]).toEqual([false, 0]);
});

// The click itself turns the box on, so the owner is told `true`. The update that follows sets it
// back to what the owner says.
test('a check box that its owner leaves off is off again after a click', () => {
  const asked: boolean[] = [];
  mount(() => <Checkbox checked={false} onChange={(checked) => asked.push(checked)} />);
  const box = host.querySelector('input')!;
  box.click();
  expect([asked, box.checked]).toEqual([[true], false]);
});

test('components refuse what they cannot work with', () => {
  const row = () => <li />;
  // Nothing is mounted here: creating the element must already throw. Plain values reach a
  // component as constant getters, so `each={3}` passes the check for a function and fails on the
  // missing child.
  const refused: [() => unknown, string][] = [
    [() => <For each={3 as never} />, '<For> expects a single child. You passed 0'],
    [
      () => <For each={[]}>{row}</For>,
      '<For> expects the root node to be a LMRElement. You passed ',
    ],
    [
      () => <For each={[]}>{<Row name="" />}</For>,
      '<For> expects the root node to not be a LMRView.',
    ],
    [
      () => <For each={[]}>{<ol />}</For>,
      '<For> expects a root node with a single child. You passed 0',
    ],
    [() => <For each={[]}>{<ol>a</ol>}</For>, 'constructs a LMRElement. You passed a constant'],
    [() => <For each={[]}>{<ol>{row()}</ol>}</For>, 'You passed a LMRElement directly'],
    [
      () => <Switch key="a">{row() as never}</Switch>,
      '<Switch> expects a function that constructs',
    ],
    [() => <If predicate={() => 1} />, '<If> expects a single child. You passed 0'],
    [() => <Input value="" onInput={undefined as never} />, '<Input> expects an "onInput={}" prop'],
    [
      () => <Textarea value={undefined as never} onInput={row} />,
      '<Textarea> expects a "value={}" prop',
    ],
  ];
  for (const [build, message] of refused) expect(build, message).toThrow(message);
});
