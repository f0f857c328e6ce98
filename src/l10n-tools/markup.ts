/**
 * Reads the simple markup of translated texts: texts, tags with quoted attributes, and empty tags
 * such as `<name/>`. It makes plain records, never elements of the page. What is no tag is text.
 */

export interface MarkupTag {
  name: string;
  attrs: Map<string, string>;
  children: MarkupNode[];
}
export type MarkupNode = string | MarkupTag;

const tagPattern = /<(\/?)([\w-]+)((?:\s+[\w-]+="[^"]*")*)\s*(\/?)>/g;

/** A tag that is never closed ends with the tag around it. */
export function parseMarkup(text: string): MarkupNode[] {
  const root: MarkupTag = { name: '', attrs: new Map(), children: [] };
  const open = [root];
  let end = 0;
  const addText = (to: number) => {
    if (to > end) open[open.length - 1].children.push(text.slice(end, to));
  };
  for (const match of text.matchAll(tagPattern)) {
    const [whole, closes, name, attributes, isEmpty] = match;
    addText(match.index);
    end = match.index + whole.length;
    if (closes) {
      const at = open.map((tag) => tag.name).lastIndexOf(name);
      if (at > 0) open.length = at;
      continue;
    }
    const tag: MarkupTag = { name, attrs: readAttributes(attributes), children: [] };
    open[open.length - 1].children.push(tag);
    if (!isEmpty) open.push(tag);
  }
  addText(text.length);
  return root.children;
}

function readAttributes(text: string): Map<string, string> {
  return new Map(
    Array.from(text.matchAll(/([\w-]+)="([^"]*)"/g), ([, name, value]) => [name, value]),
  );
}
