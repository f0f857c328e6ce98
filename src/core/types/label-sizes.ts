/** Named label sizes. A size is stored as one of these words or as a LaTeX scale that the user typed. */
export const LabelSize = { SMALL: 'small', MEDIUM: 'medium', LARGE: 'large' } as const;
export type LabelSize = (typeof LabelSize)[keyof typeof LabelSize];

const scales = new Map<string, string>([
  [LabelSize.SMALL, '.85'],
  [LabelSize.MEDIUM, '1'],
  [LabelSize.LARGE, '1.35'],
]);

/** The LaTeX scale of a named size; undefined for any other text, which then stands for itself. */
export function maybeMigrateLabelSizeEnumToLatex(size: string): string | undefined {
  return scales.get(size);
}
