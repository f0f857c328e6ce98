/** Translated texts that hold markup, live values or whole views. */

import { serializeToTemplateString, variableRegexp } from '#l10n-tools/localize-serializer';
import { type MarkupNode, type MarkupTag, parseMarkup } from '#l10n-tools/markup';
import {
  type Attributes,
  type Child,
  Class,
  const as constant,
  createElement,
  type Getter,
  If,
  isConst,
  type LMRElement,
  type LMRView,
  Switch,
} from '#lmrview';

interface Messages {
  s(key: string, vars?: Record<string, string>): string;
  hasTranslation?(key: string): boolean;
}

interface LocalizeProps {
  /** Read once, when the view is made. */
  i18n: Getter<Messages>;
  key: Getter<string>;
  /** `hideUntranslatedView` shows nothing in a language that lacks the message. */
  options?: Getter<{ hideUntranslatedView?: boolean }>;
}

type Variable = Getter<string | number | null | undefined> & {
  __LMRViewLocalizeBindingName: string;
};
type Subview = Getter<LMRElement | LMRView> & { __LMRViewLocalizeViewName: string };

/**
 * The children are the English message, as it would stand in any view:
 *
 *     <Localize i18n={controller} key="feedback">
 *       Feedback? Email <a href={address}>{Localize.variable('email', () => email)}</a>.
 *     </Localize>
 *
 * The message of the current language says in what order they come and brings its own texts. One
 * that lost an element or a value gives way to the English one.
 */
export class Localize extends Class<LocalizeProps> {
  static variable(name: string, getter: Getter<string | number | null | undefined>): Variable {
    return Object.assign(() => getter(), { __LMRViewLocalizeBindingName: name });
  }

  static subview(name: string, build: () => LMRElement | LMRView): Subview {
    return Object.assign(() => build(), { __LMRViewLocalizeViewName: name });
  }

  viewMap!: Map<string, Subview>;
  elementMap!: Map<string, { type: string; attrs: Attributes | null | undefined }>;
  bindingMap!: Map<string, Getter<unknown>>;
  i18n!: Messages;
  templateString!: string;

  override init(): void {
    this.viewMap = new Map();
    this.elementMap = new Map();
    this.bindingMap = new Map();
    this.i18n = this.props.i18n();
    const root = createElement('div', null, this.children);
    const text = serializeToTemplateString<Child>(root, {
      isConst,
      getConstValue: (node) => String((node as Getter<unknown>)()),
      isNamedBinding: (node) => '__LMRViewLocalizeBindingName' in node,
      getBindingName: (node) => (node as Variable).__LMRViewLocalizeBindingName,
      isView: (node) => '__LMRViewLocalizeViewName' in node,
      getViewName: (node) => (node as Subview).__LMRViewLocalizeViewName,
      isBinding: (node) => typeof node === 'function',
      forEachChild: (node, visit) => (node as LMRElement).children.forEach(visit),
      addBinding: (name, node) => this.bindingMap.set(name, node as Getter<unknown>),
      addView: (name, node) => this.viewMap.set(name, node as Subview),
      addElement: (id, node) => this._addElement(id, node),
    });
    if (!text.startsWith('<0>') || !text.endsWith('</0>')) {
      throw new Error(
        `Expected template string to start and end with <0> and </0>, but found ${JSON.stringify(text)}`,
      );
    }
    this.templateString = text.slice('<0>'.length, -'</0>'.length).trim();
  }

  template(): LMRView {
    return createElement(If, { predicate: () => this.shouldShow() }, () =>
      createElement(
        Switch<string>,
        { key: () => tokenize(this.translatedString()) },
        (text: string) => this.renderDeserializedTemplateNode(this.parseAndValidate(text)[0]),
      ),
    );
  }

  shouldShow(): boolean {
    const { i18n, props } = this;
    if (!props.options?.().hideUntranslatedView || !i18n.hasTranslation) return true;
    return i18n.hasTranslation(props.key());
  }

  /** The message of the current language, in which every value still stands as its placeholder. */
  translatedString(): string {
    const names = [...this.bindingMap.keys()];
    return this.i18n.s(
      this.props.key(),
      Object.fromEntries(names.map((name) => [name, `{$${name}}`])),
    );
  }

  parseAndValidate(text: string): MarkupNode[] {
    const nodes = parseMarkup(text);
    const found = new Set<string>();
    collectNames(nodes, found);
    const isWhole =
      [...this.elementMap.keys()].every((id) => found.has(id)) &&
      [...this.bindingMap.keys()].every((name) => found.has(`{$${name}}`));
    return isWhole ? nodes : parseMarkup(tokenize(this.templateString));
  }

  renderDeserializedTemplateNode(node: MarkupNode): LMRElement | LMRView | Getter<unknown> {
    if (typeof node === 'string') return constant(node);
    if (node.name === 'token') return this.bindingMap.get(tokenId(node)) ?? constant('');
    const element = this.elementMap.get(node.name);
    if (element) {
      const children = node.children.map((child) => this.renderDeserializedTemplateNode(child));
      return createElement(element.type, element.attrs, children);
    }
    return this.viewMap.get(node.name)?.() ?? createElement('span');
  }

  private _addElement(id: string, node: Child): void {
    if (node instanceof Class) {
      throw new Error('Bare LMRViews are not allowed inside <Localize>. Use Localize.subview().');
    }
    const { tagName, attrs } = node as LMRElement;
    this.elementMap.set(id, { type: tagName, attrs });
  }
}

const everyVariable = new RegExp(variableRegexp, 'g');

function tokenize(text: string): string {
  return `<0>${text.replace(everyVariable, '<token id="$1"/>')}</0>`;
}

function tokenId(tag: MarkupTag): string {
  return tag.attrs.get('id') ?? '';
}

/** Values are noted as their placeholders: a value and a tag may have the same name. */
function collectNames(nodes: readonly MarkupNode[], names: Set<string>): void {
  for (const node of nodes) {
    if (typeof node === 'string') continue;
    names.add(node.name === 'token' ? `{$${tokenId(node)}}` : node.name);
    collectNames(node.children, names);
  }
}
