/**
 * Writes a tree of elements, texts and values as the text that translators see: numbered tags for
 * the elements, `{$name}` for the values, `<name/>` for whole views.
 */

/** One placeholder of a value; the name is its first group. */
export const variableRegexp = /\{\$([a-zA-Z0-9-]{2,}(?:_[a-zA-Z0-9-]+)*)\}/;

/** How to read the tree, and where the names that the text uses are recorded. */
export interface TemplateAdapter<Node> {
  isConst(node: Node): boolean;
  getConstValue(node: Node): string;
  isNamedBinding(node: Node): boolean;
  getBindingName(node: Node): string;
  isView(node: Node): boolean;
  getViewName(node: Node): string;
  isBinding(node: Node): boolean;
  forEachChild(node: Node, visit: (child: Node) => void): void;
  addBinding?(name: string, node: Node): void;
  addView?(name: string, node: Node): void;
  addElement?(id: string, node: Node): void;
}

export function serializeToTemplateString<Node>(
  root: Node,
  adapter: TemplateAdapter<Node>,
): string {
  const variableNames = new Set<string>();
  const tagNames = new Set<string>();
  let elementCount = 0;
  let anonymousCount = 0;

  function writeVariable(node: Node, wantedName: string): string {
    const name = makeUnique(wantedName, variableNames);
    const placeholder = `{$${name}}`;
    if (!variableRegexp.test(placeholder)) {
      throw new Error(`Invalid <Localize> variable: ${placeholder}.`);
    }
    adapter.addBinding?.(name, node);
    return placeholder;
  }

  function writeView(node: Node): string {
    const name = makeUnique(adapter.getViewName(node), tagNames);
    if (!/[\w-]/.test(name)) throw new Error(`Invalid <Localize> subview identifier: ${name}.`);
    adapter.addView?.(name, node);
    return `<${name}/>`;
  }

  function writeElement(node: Node): string {
    const id = String(elementCount++);
    tagNames.add(id);
    adapter.addElement?.(id, node);
    let content = '';
    adapter.forEachChild(node, (child) => {
      content += write(child);
    });
    return content === '' ? `<${id}/>` : `<${id}>${content}</${id}>`;
  }

  function write(node: Node): string {
    if (adapter.isConst(node)) return adapter.getConstValue(node);
    if (adapter.isNamedBinding(node)) return writeVariable(node, adapter.getBindingName(node));
    if (node !== root && adapter.isView(node)) return writeView(node);
    if (adapter.isBinding(node)) return writeVariable(node, `v${anonymousCount++}`);
    return writeElement(node);
  }

  return write(root);
}

function makeUnique(name: string, used: Set<string>): string {
  let unique = name;
  for (let i = 1; used.has(unique); i++) unique = `${name}-${i}`;
  used.add(unique);
  return unique;
}
