/**
 * The shortcuts of the reference, by table.
 *
 * Keys are written as they are shown: caps in square brackets, with the words between them. The Mac
 * column is left out where it is the same.
 */
export interface ShortcutTable {
  /** The end of the message id of the heading. */
  heading: string;
  /** The labels are formulas, else the ends of message ids. */
  hasFormulas?: boolean;
  /**
   * The hasFormulas flag counts for the whole table, so the two kinds of label cannot be mixed in
   * one list: a formula in a table without the flag would be taken for the end of a message id,
   * and an id in a table with it for a formula. Labels are unique within a table but not across
   * tables: 'speak-x', 'speak-y' and 'speak-color' stand both under
   * 'graphs-with-interactive-points' and under 'audio-tracing'. A row is therefore identified by
   * its heading and its label together, and rewording one of those three messages changes both
   * tables.
   */
  shortcuts: readonly Shortcut[];
}
/**
 * The position gives each string its meaning. ['next-expression', '[Down Arrow] or [Tab]'] has two
 * entries, so mac is undefined and the windows text serves both; ['delete-selection',
 * '[Backspace]', '[Delete]'] has its own for the Mac. The keys are text to read, not bindings, and
 * only what is inside the brackets is a cap: in '[ALT] + [1] - [5]' the hyphen marks a range, in
 * '[SHIFT] + [-]' it is the key itself. A plus joins keys that are held together, while those of
 * '[p] [i]' are typed in turn. Brackets in a formula label, as in '\\sqrt[3]{a}', are no caps.
 */
export type Shortcut = readonly [label: string, windows: string, mac?: string];

/**
 * None of these tables sets hasFormulas, so every label here needs a message. The Mac text cannot
 * be derived from the Windows text and has to be written out: [ALT] turns into [COMMAND] for
 * 'add-note', into [OPTION] for 'toggle-edit-list-mode' and into [CTRL] for 'nemeth-mode', and
 * 'speak-answer' even has another final key. Nor do keys identify a row, because their effect
 * depends on where the focus is: [Up Arrow] stands for 'previous-expression', 'move-to-numerator'
 * and 'increase-y'. A search for a shortcut must go by label.
 */
export const leftTables: readonly ShortcutTable[] = [
  {
    heading: 'common-actions',
    shortcuts: [
      ['close-a-dialog', '[Esc]'],
      ['open-a-graph', '[CTRL] + [O]', '[COMMAND] + [O]'],
      ['save-a-graph', '[CTRL] + [S]', '[COMMAND] + [S]'],
      ['print-a-graph', '[CTRL] + [P]', '[COMMAND] + [P]'],
      ['show-or-hide-expression-list', '[SHIFT] + [ALT] + [E]', '[SHIFT] + [COMMAND] + [E]'],
      ['focus-expression-list', '[CTRL] + [ALT] + [E]', '[CTRL] + [COMMAND] + [E]'],
      ['open-expression-options', '[CTRL] + [SHIFT] + [O]'],
      ['add-expression', '[CTRL] + [ALT] + [X]', '[CTRL] + [COMMAND] + [X]'],
      ['add-note', '[CTRL] + [ALT] + [O]', '[CTRL] + [COMMAND] + [O]'],
      ['collapse-expand-folder', '[ALT] + [Up Arrow]', '[COMMAND] + [Up Arrow]'],
      ['add-folder', '[CTRL] + [ALT] + [F]', '[CTRL] + [COMMAND] + [F]'],
      ['add-image', '[CTRL] + [ALT] + [I]', '[CTRL] + [COMMAND] + [I]'],
      ['add-table', '[CTRL] + [ALT] + [T]', '[CTRL] + [COMMAND] + [T]'],
      ['undo', '[CTRL] + [Z]', '[COMMAND] + [Z]'],
      ['redo', '[CTRL] + [SHIFT] + [Z]', '[COMMAND] + [SHIFT] + [Z]'],
      ['toggle-edit-list-mode', '[CTRL] + [ALT] + [D]', '[CTRL] + [OPTION] + [D]'],
      ['toggle-graph-settings-menu', '[CTRL] + [ALT] + [G]', '[CTRL] + [COMMAND] + [G]'],
      ['toggle-account-menu', '[CTRL] + [ALT] + [A]', '[CTRL] + [COMMAND] + [A]'],
      ['toggle-help-menu', '[CTRL] + [ALT] + [H]', '[CTRL] + [COMMAND] + [H]'],
      ['toggle-language-menu', '[CTRL] + [ALT] + [L]', '[CTRL] + [COMMAND] + [L]'],
      ['toggle-share-menu', '[CTRL] + [ALT] + [S]', '[CTRL] + [COMMAND] + [S]'],
    ],
  },
  {
    heading: 'expression-entry-and-navigation',
    shortcuts: [
      ['previous-expression', '[Up Arrow] or [SHIFT] + [Tab]'],
      ['next-expression', '[Down Arrow] or [Tab]'],
      ['remove-empty-expression', '[Backspace]', '[Delete]'],
      ['previous-character', '[Left Arrow]'],
      ['next-character', '[Right Arrow]'],
      ['move-to-numerator', '[Up Arrow]'],
      ['move-to-denominator', '[Down Arrow]'],
      ['exit-block', '[Tab]'],
      ['beginning-of-block', '[Home]', '[Fn] + [Left Arrow]'],
      ['end-of-block', '[End]', '[Fn] + [Right Arrow]'],
      ['beginning-of-expression', '[CTRL] + [Home]', '[CTRL] + [Fn] + [Left Arrow]'],
      ['end-of-expression', '[CTRL] + [End]', '[CTRL] + [Fn] + [Right Arrow]'],
      ['increase-selection-left', '[SHIFT] + [Left Arrow]'],
      ['increase-selection-right', '[SHIFT] + [Right Arrow]'],
      ['delete-selection', '[Backspace]', '[Delete]'],
      ['select-all', '[CTRL] + [A]', '[COMMAND] + [A]'],
      ['speak-parent-block', '[CTRL] + [ALT] + [Up Arrow]', '[CTRL] + [Option] + [Up Arrow]'],
      ['speak-focused-block', '[CTRL] + [ALT] + [Down Arrow]', '[CTRL] + [Option] + [Down Arrow]'],
      [
        'speak-left-adjacent-block',
        '[CTRL] + [ALT] + [Left Arrow]',
        '[CTRL] + [Option] + [Left Arrow]',
      ],
      [
        'speak-right-adjacent-block',
        '[CTRL] + [ALT] + [Right Arrow]',
        '[CTRL] + [Option] + [Right Arrow]',
      ],
      [
        'speak-selection',
        '[CTRL] + [ALT] + [SHIFT] + [Down Arrow]',
        '[CTRL] + [Option] + [SHIFT] + [Down Arrow]',
      ],
      ['speak-answer', '[CTRL] + [ALT] + [=]', '[CTRL] + [Option] + [SHIFT] + [Right Arrow]'],
      ['show-answer-as-decimal-or-fraction', '[ALT] + [SHIFT] + [F]', '[COMMAND] + [SHIFT] + [F]'],
    ],
  },
  {
    heading: 'graphs-with-interactive-points',
    shortcuts: [
      ['focus-first-interactive-point', '[CTRL] + [ALT] + [P]', '[CTRL] + [COMMAND] + [P]'],
      ['next-interactive-point', '[Tab]'],
      ['previous-interactive-point', '[SHIFT] + [Tab]'],
      ['increase-x', '[Right Arrow]'],
      ['decrease-x', '[Left Arrow]'],
      ['increase-y', '[Up Arrow]'],
      ['decrease-y', '[Down Arrow]'],
      ['increase-x-larger', '[SHIFT] + [Right Arrow]'],
      ['decrease-x-larger', '[SHIFT] + [Left Arrow]'],
      ['increase-y-larger', '[SHIFT] + [Up Arrow]'],
      ['decrease-y-larger', '[SHIFT] + [Down Arrow]'],
      ['speak-x', '[X]'],
      ['speak-y', '[Y]'],
      ['speak-label', '[L]'],
      ['speak-color', '[C]'],
    ],
  },
  {
    heading: 'braille',
    shortcuts: [
      ['nemeth-mode', '[ALT] + [N]', '[CTRL] + [N]'],
      ['ueb-mode', '[ALT] + [U]', '[CTRL] + [U]'],
      ['print-mode', '[ALT] + [Q]', '[CTRL] + [Q]'],
      ['toggle-braille-typing', '[ALT] + [6]', '[CTRL] + [6]'],
    ],
  },
];

/**
 * Only 'symbols' has formulas for labels. Their backslashes are doubled for the string literal, so
 * '\\le' holds the three characters \le. What is typed can differ from the formula: the cube root
 * is written '\\sqrt[3]{a}' but entered as [c] [b] [r] [t]. Under 'audio-tracing', the same keys
 * serve points and sliders, as [Home] or [U] does for 'first-point' and 'slider-trace-minimum'.
 * The rows that begin with 'slider-trace-' have their own messages and more keys than their
 * counterparts under 'sliders', so a change to one set does not reach the other.
 */
export const rightTables: readonly ShortcutTable[] = [
  {
    heading: 'symbols',
    hasFormulas: true,
    shortcuts: [
      ['a^b', '[^] (usually [SHIFT] + [6])'],
      ['a_b', '[_] (usually [SHIFT] + [-])'],
      ['\\le', '[<] [=]'],
      ['\\ge', '[>] [=]'],
      ["a'", "[']"],
      ['\\frac{a}{b}', '[f] [r] [a] [c]'],
      ['\\sqrt{a}', '[s] [q] [r] [t]'],
      ['\\sqrt[3]{a}', '[c] [b] [r] [t]'],
      ['\\sqrt[n]{a}', '[n] [t] [h] [r] [o] [o] [t]'],
      ['\\sum_{n=a}^b', '[s] [u] [m]'],
      ['\\int_a^b', '[i] [n] [t]'],
      ['\\prod_{n=a}^b', '[p] [r] [o] [d]'],
      ['\\pi', '[p] [i]'],
      ['\\theta', '[t] [h] [e] [t] [a]'],
    ],
  },
  {
    heading: 'audio-tracing',
    shortcuts: [
      ['toggle-audio-trace', '[ALT] + [T]', '[Option] + [T]'],
      ['summarize-graph', '[ALT] + [S]', '[Option] + [S]'],
      ['previous-point', '[Left Arrow], [Up Arrow], or [J]'],
      ['next-point', '[Right Arrow], [Down Arrow], or [L]'],
      [
        'previous-poi',
        '[Page Up], [SHIFT] + [Tab], or [K]',
        '[Fn] + [Up Arrow], [SHIFT] + [Tab], or [K]',
      ],
      ['next-poi', '[Page Down], [Tab], or [I]', '[Fn] + [Down Arrow], [Tab], or [I]'],
      ['first-point', '[Home] or [U]', '[Fn] + [Left Arrow] or [U]'],
      ['last-point', '[End] or [N]', '[Fn] + [Right Arrow] or [N]'],
      ['speak-poi-count', '[P]'],
      ['speak-x', '[X]'],
      ['speak-y', '[Y]'],
      ['speak-color', '[C]'],
      ['speak-branch', '[B]'],
      ['speak-point-type', '[T]'],
      ['move-to-origin', '[O]'],
      ['previous-curve', '[ALT] + [Up Arrow]', '[COMMAND] + [Up Arrow]'],
      ['next-curve', '[ALT] + [Down Arrow]', '[COMMAND] + [Down Arrow]'],
      ['hear-graph', '[H]'],
      ['hear-specific-branch', '[1] - [0]'],
      ['adjust-playback-speed', '[ALT] + [1] - [5]', '[Option] + [1] - [5]'],
      ['increase-volume', '[V]'],
      ['decrease-volume', '[SHIFT] + [V]'],
      ['announce-slider-animations', '[A]'],
      ['toggle-slider-trace', '[S]'],
      ['slider-trace-decrease', '[Left Arrow] or [J]'],
      ['slider-trace-decrease-larger', '[Page Down]', '[Fn] + [Down Arrow]'],
      ['slider-trace-increase', '[Right Arrow] or [L]'],
      ['slider-trace-increase-larger', '[Page Up]', '[Fn] + [Up Arrow]'],
      ['slider-trace-minimum', '[Home] or [U]', '[Fn] + [Left Arrow] or [U]'],
      ['slider-trace-maximum', '[End] or [N]', '[Fn] + [Right Arrow] or [N]'],
      ['slider-trace-next-slider', '[Down Arrow], [Tab], or [K]'],
      ['slider-trace-previous-slider', '[Up Arrow], [SHIFT] + [Tab], or [I]'],
    ],
  },
  {
    heading: 'sliders',
    shortcuts: [
      ['slider-decrease', '[Left Arrow]'],
      ['slider-decrease-larger', '[Page Down]', '[Fn] + [Down Arrow]'],
      ['slider-increase', '[Right Arrow]'],
      ['slider-increase-larger', '[Page Up]', '[Fn] + [Up Arrow]'],
      ['slider-minimum', '[Home]', '[Fn] + [Left Arrow]'],
      ['slider-maximum', '[End]', '[Fn] + [Right Arrow]'],
    ],
  },
  {
    heading: 'tables',
    shortcuts: [
      ['table-previous-cell', '[SHIFT] + [Tab]'],
      ['table-next-cell', '[Tab]'],
      ['table-previous-row', '[Up Arrow]'],
      ['table-next-row', '[Down Arrow]'],
      ['table-previous-column', '[Left Arrow]'],
      ['table-next-column', '[Right Arrow]'],
      ['table-first-row', '[CTRL] + [Up Arrow]'],
      ['table-last-row', '[CTRL] + [Down Arrow]'],
      ['table-first-column', '[CTRL] + [Left Arrow]'],
      ['table-last-column', '[CTRL] + [Right Arrow]'],
      ['table-speak-column-header', '[CTRL] + [H]'],
    ],
  },
];
