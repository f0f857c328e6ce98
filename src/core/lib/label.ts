export interface ValueLabel { string: string; ariaString: string; value: number; mantissa?: string; superscript?: string }
export type NumericLabel =
  | { type: 'undefined' }
  | { type: 'decimal'; value: string }
  | { type: 'scientific'; mantissa: string; exponent: string }
  | { type: 'fraction'; numerator: string; denominator: string };
export interface LabelOptions { digits?: number; bigCutoff?: number; smallCutoff?: number; zeroCutoff?: number; displayAsFraction?: boolean; addEllipses?: boolean }
export declare function value(x: number, reference?: number): ValueLabel;
export declare function point(x: number, xReference: number, yReference: number, f: (x: number) => number): [ValueLabel, ValueLabel];
export declare function numericLabel(x: number, options?: LabelOptions): NumericLabel;
export declare function canDisplayAsFraction(x: number): boolean;
export declare function truncatedHTMLLabel(x: number, options?: LabelOptions): string;
export declare function truncatedPlainmathLabel(x: number, options?: LabelOptions): string;
export declare function truncatedLatexLabel(x: number, options?: LabelOptions): string;
export declare function truncatedAriaLabel(x: number, options?: LabelOptions): string;
export declare function formatSymbol(symbol: string): string;
export declare function identifierToLatex(identifier: string): string;
export declare function identifierToHTML(identifier: string | undefined): string;
export declare function latexToIdentifier(latex: string): string;
export declare function trimLatex(latex: string): string;
