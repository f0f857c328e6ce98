/** The frame of the graphing calculators: nearly everything, less what the host page switches off. */
import builtinconstants from './builtinconstants';
import { builtinfunctions, type FrameOptions, makeFrame, pick } from './frame-builder';
import type { SymbolFrame } from './symbolframe';

/**
 * Runs the names through pick, which throws on a name that builtinfunctions lacks: a misspelt
 * entry stops the module as it loads, instead of silently filtering nothing.
 */
function setOf(...names: string[]): ReadonlySet<string> {
  return new Set(pick(builtinfunctions, names).map(([name]) => name));
}

const restricted = setOf(
  ...['csc', 'sec', 'cot', 'arccsc', 'arcsec', 'arccot'],
  ...['csch', 'sech', 'coth', 'arccsch', 'arcsech', 'arccoth'],
  ...['mad', 'cov', 'distance', 'midpoint'],
);
const geometry = setOf('distance', 'midpoint');
const distributional = setOf(
  ...['erf', 'ttest', 'tscore', 'ittest', 'normaldist', 'tdist', 'poissondist', 'binomialdist'],
  ...['pdf', 'cdf', 'random', 'histogram', 'dotplot', 'boxplot'],
);
/** Only names: nothing computes with matrices. */
const matrix = setOf('det', 'inv', 'transpose', 'rref', 'trace');

export function getFrame(options: FrameOptions): SymbolFrame {
  const { trigAngleMultiplier, globalRandomSeed, initialEvaluation } = options;
  const functions = [...builtinfunctions].filter(([name]) => isOffered(name, options));
  // The settings come second, so a trigAngleMultiplier that is given replaces the constant of that
  // name; one that is undefined leaves it in place.
  return makeFrame([...builtinconstants, ...functions], {
    trigAngleMultiplier,
    globalRandomSeed,
    initialEvaluation,
  });
}

/** Whether a calculator with these options has the function. */
export function isOffered(name: string, options: FrameOptions): boolean {
  const { restrictedFunctions, forceEnableGeometryFunctions, distributions } = options;
  if (matrix.has(name)) return false;
  // Only an explicit false takes these away; with the option left out they stay.
  if (distributions === false && distributional.has(name)) return false;
  // With restrictedFunctions true, sin is accepted here, while mad and distance go on to the last
  // line, where distance can still be let in.
  if (restrictedFunctions !== true || !restricted.has(name)) return true;
  return forceEnableGeometryFunctions === true && geometry.has(name);
}
