/** The attributes that the page adds to the view library: taps, links and focus. */
import $ from 'jquery';
import { retainLang } from '#lib/retain-lang';
import {
  type Attribute,
  addCustomAttribute,
  followText,
  type Getter,
  type ParsedAttribute,
} from '#submodules/lmrview/lmrview';
import type { TapEvent, TapEventType } from '#touchtracking';
import { coverBoxes } from './close-from-outside';

/** Ties the focus of an element to a state that its owner keeps. */
export interface FocusManager {
  shouldBeFocused(): boolean;
  /** The focus entered or left the element against `shouldBeFocused`. */
  onFocusedChanged(focused: boolean, event: FocusEvent): void;
}

type TapHandler = (event: TapEvent) => void;

declare module '#submodules/lmrview/src/element-attributes' {
  interface ElementAttributes {
    /** Only on links. Addresses of the site itself keep the interface language. */
    href?: Attribute<string>;
    onTap?: TapHandler;
    onTapStart?: TapHandler;
    onTapMove?: TapHandler;
    onTapEnd?: TapHandler;
    onLongHold?: TapHandler;
    /** While it yields true, a click does nothing of its own, such as following a link. */
    ignoreRealClick?: Attribute<boolean>;
    manageFocus?: Attribute<FocusManager>;
    /** Taps inside the element count as handled for the elements around it. */
    handleevent?: Attribute<'true' | 'false'>;
    /** The search for the element that a tap means stops here. */
    tapboundary?: Attribute<'true' | 'false'>;
    /** Each finger inside the element is a tap of its own, as on a keypad. */
    multitap?: Attribute<'true'>;
    /** Touches inside the element never scroll the page. */
    disablescroll?: Attribute<'true'>;
    /** Fingers touch what lies behind the element. */
    mouseonly?: Attribute<'true'>;
    /** The element lies over the whole page and closes itself: Escape leaves popovers below it alone. */
    coversPage?: 'true';
    /** The text that the page's hover tips show. */
    tooltip?: Attribute<string>;
  }
}

addCustomAttribute('href', parseLink);
addCustomAttribute('onTap', (handler: TapHandler) => ({
  // Keys reach links through the mark, and the pointer shows what can be tapped.
  value: '',
  ...listenTo('lmr-tap', handler),
}));
addCustomAttribute('onTapStart', (handler: TapHandler) => listenTo('lmr-tapstart', handler));
addCustomAttribute('onTapMove', (handler: TapHandler) => listenTo('lmr-tapmove', handler));
addCustomAttribute('onTapEnd', (handler: TapHandler) => listenTo('lmr-tapend', handler));
addCustomAttribute('onLongHold', (handler: TapHandler) => listenTo('lmr-longhold', handler));
addCustomAttribute('ignoreRealClick', (ignores: Getter<boolean>) => ({
  bindings: {
    onMount(node) {
      node.addEventListener('click', (event) => {
        if (ignores()) event.preventDefault();
      });
    },
  },
}));
addCustomAttribute('manageFocus', parseFocusManager);
addCustomAttribute('coversPage', () => {
  let uncover: () => void;
  return {
    bindings: {
      onMount(node) {
        uncover = coverBoxes(node);
      },
      willUnmount: () => uncover(),
    },
  };
});

function listenTo(type: TapEventType, handler: TapHandler): ParsedAttribute {
  return {
    bindings: {
      onMount(node) {
        // What the handler returns says nothing: false would cancel the event.
        $(node).on(type, (event) => void handler(event));
      },
    },
  };
}

function parseLink(getter: Getter<string | undefined>): ParsedAttribute {
  const { value, bindings } = followText(getter, safeLink, (node, link) => {
    if (link === undefined) node.removeAttribute('href');
    else node.setAttribute('href', link);
  });
  const onMount = (node: Element) => {
    if (!/^(a|use)$/i.test(node.tagName)) {
      throw new Error('Cannot have an href on a non-link element.');
    }
  };
  return { value, bindings: { ...bindings, onMount } };
}

/** Addresses that hold a program, which a tap on the link would run. */
const scriptAddress = /^(javascript|vbscript|data(?!:image\/)):/i;
/** The browser skips them when it reads the kind of an address. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is looked for.
const skippedCharacters = /[\u0000-\u0020\u007f-\u00a0]/g;

function safeLink(link: string | undefined): string | undefined {
  if (link === undefined || scriptAddress.test(link.replace(skippedCharacters, '')))
    return undefined;
  return retainLang(link);
}

function parseFocusManager(getter: Getter<FocusManager | undefined>): ParsedAttribute | undefined {
  if (!getter()) return undefined;
  return {
    bindings: {
      onMount(node) {
        const element = node as HTMLElement;
        if (getter()?.shouldBeFocused()) element.focus();
        element.onfocus = (event) => {
          const manager = getter();
          if (manager && !manager.shouldBeFocused()) manager.onFocusedChanged(true, event);
        };
        element.onblur = (event) => {
          const manager = getter();
          if (manager?.shouldBeFocused()) manager.onFocusedChanged(false, event);
        };
      },
      onUpdate(node) {
        const manager = getter();
        if (!manager) return;
        const element = node as HTMLElement;
        const isFocused = document.activeElement === element;
        const shouldBeFocused = manager.shouldBeFocused();
        if (shouldBeFocused && !isFocused) element.focus();
        else if (isFocused && !shouldBeFocused) element.blur();
      },
      willUnmount(node) {
        const element = node as HTMLElement;
        element.onfocus = null;
        element.onblur = null;
      },
    },
  };
}
