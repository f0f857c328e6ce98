/** Finds the brackets and bars that belong together, so that LaTeX can size them with their content. */

interface Node {
  type: string;
  value?: unknown;
}

const openers = ['(', '[', '\\{'];
const closers = [')', ']', '\\}'];
const bars = ['|', '\\|'];

/** Symbols with a value still to come. */
const unfinished =
  /^([-+*/,:<=>([]|\.\.\.|\\(\{|langle |cdot |times |div |pm |mp |leq |geq |neq |sim |approx ))$/;

/** For each node "\\left" or "\\right" where it is one of a pair, else an empty text. */
export function pairDelimiters(nodes: readonly Node[]): string[] {
  const roles = nodes.map(() => '');
  const open: { at: number; isBar: boolean }[] = [];
  const close = (at: number) => {
    const opener = open.pop();
    if (!opener) return;
    roles[opener.at] = '\\left';
    roles[at] = '\\right';
  };
  for (const [at, { type, value }] of nodes.entries()) {
    if (type !== 'terminal' || typeof value !== 'string') continue;
    if (openers.includes(value)) open.push({ at, isBar: false });
    else if (closers.includes(value)) {
      while (open.at(-1)?.isBar) open.pop();
      close(at);
    } else if (bars.includes(value)) {
      if (open.at(-1)?.isBar && endsValue(nodes, roles, at)) close(at);
      else open.push({ at, isBar: true });
    }
  }
  return roles;
}

/** Whether something complete stands before a place: a bar there closes, another one opens. */
function endsValue(nodes: readonly Node[], roles: readonly string[], end: number): boolean {
  let at = end - 1;
  while (nodes[at]?.type === 'level' || nodes[at]?.value === ' ') at--;
  if (at < 0 || nodes[at].type === 'command' || nodes[at].type.includes('comparison')) return false;
  const { value } = nodes[at];
  if (typeof value !== 'string') return true;
  return bars.includes(value) ? roles[at] === '\\right' : !unfinished.test(value);
}
