/** Named font sizes of a calculator, in pixels. */
export const FontSizes = {
  XXSMALL: 9,
  XSMALL: 12,
  SMALL: 14,
  MEDIUM: 16,
  LARGE: 20,
  XLARGE: 24,
  XXLARGE: 32,
} as const;
