/**
 * Finds the brackets and bars that belong together, so that LaTeX can size them with their content.
 *
 * Opening and closing bars are the same sign. Behind a value a bar closes, as in ||x|-1|. Where one
 * opens all the same, as in |2|x|-1|, braille has a mark before it: in Nemeth the level at which the
 * text stands already, in Unified English Braille the sign of grade 1.
 */

interface Node {
  type: string;
  value?: unknown;
  /** LaTeX says that the bar opens. */
  opens?: boolean;
  /** Of a comparison in Nemeth. */
  level?: string;
}

const openers = ['(', '[', '\\{'];
const closers = [')', ']', '\\}'];
const bars = ['|', '\\|'];

/** Symbols with a value still to come. */
const unfinished =
  /^([-+*/,:<=>([]|\.\.\.|\\(\{|langle |cdot |times |div |pm |mp |leq |geq |neq |sim |approx ))$/;

/**
 * For each node "\\left" or "\\right" where it is one of a pair, else an empty text. Nodes of Nemeth
 * begin at a level.
 */
export function pairDelimiters(nodes: readonly Node[], level = ''): string[] {
  return pair(nodes, level).roles;
}

/** The places of the opening bars that need a mark in braille. */
export function findUnclearBars(tokens: readonly Node[]): ReadonlySet<number> {
  return pair(tokens, '').unclear;
}

function pair(nodes: readonly Node[], start: string) {
  const roles = nodes.map(() => '');
  const unclear = new Set<number>();
  const open: { at: number; isBar: boolean }[] = [];
  const close = (at: number) => {
    const opener = open.pop();
    if (!opener) return;
    roles[opener.at] = '\\left';
    roles[at] = '\\right';
  };
  let level = start;
  let isMarked = false;
  for (const [at, node] of nodes.entries()) {
    const { type, value, opens } = node;
    const isAfterMark = isMarked;
    isMarked = type === 'mark';
    if (type === 'level' && typeof value === 'string') {
      // A bar that a script begins with can only open, too.
      isMarked = value.startsWith(level);
      level = value;
    } else if (type.includes('comparison')) level = node.level ?? '';
    // The blank behind the name of a function ends its scripts.
    else if (value === ' ') level = start;
    if (type !== 'terminal' || typeof value !== 'string') continue;
    if (openers.includes(value)) open.push({ at, isBar: false });
    else if (closers.includes(value)) {
      while (open.at(-1)?.isBar) open.pop();
      close(at);
    } else if (bars.includes(value)) {
      const seemsToClose = open.at(-1)?.isBar && !isAfterMark && endsValue(nodes, roles, at);
      if (seemsToClose && !opens) close(at);
      else open.push({ at, isBar: true });
      if (seemsToClose && opens) unclear.add(at);
    }
  }
  return { roles, unclear };
}

/** Whether something complete stands before a place: a bar there closes, another one opens. */
function endsValue(nodes: readonly Node[], roles: readonly string[], end: number): boolean {
  let at = end - 1;
  while (nodes[at]?.value === ' ') at--;
  if (at < 0 || nodes[at].type === 'command' || nodes[at].type.includes('comparison')) return false;
  // Behind scripts.
  if (nodes[at].type === 'level') return true;
  const { value } = nodes[at];
  if (typeof value !== 'string') return true;
  return bars.includes(value) ? roles[at] === '\\right' : !unfinished.test(value);
}
