/**
 * The options that the branches of a statement are drawn with. An option holds one value for all
 * elements of the statement, or a list with one for each: then only so many elements are drawn.
 */
import type { SamplingView } from '../../change-set';
import type { Base, MetaData } from '../../parsenode/base';
import type { GraphingPolicy } from '../../policy';
import type { LineLook } from '../../sketch-branch';
import type { GraphInfo } from '../getgraphinfo';

/** A statement, and what its branches have in common. */
export interface Drawing {
  statement: Base;
  policy: GraphingPolicy;
  view: SamplingView;
  info: GraphInfo;
  /** More than one for a solved equation or inequality. */
  branchesPerElement: number;
}

type Option = Extract<keyof MetaData, `computed${string}` | 'colorLatexValue'>;

/**
 * How many branches the shortest list among these options allows. Some equations have several branches
 * for each element.
 */
export function countBranches(
  { metaData = {} }: Base,
  options: readonly Option[],
  branchesPerElement = 1,
): number {
  const lengths = options.map((option) => {
    const value = metaData[option];
    return Array.isArray(value) ? value.length : Number.POSITIVE_INFINITY;
  });
  return Math.min(...lengths) * branchesPerElement;
}

/** The value of an option for the branch with this index. */
export function pick<Value>(
  value: Value | readonly Value[],
  index: number,
  branchesPerElement = 1,
): Value {
  return Array.isArray(value) ? value[Math.floor(index / branchesPerElement)] : (value as Value);
}

/** All colours of the statement: one for each element, where there are several. */
export function colorsOf({ userData, metaData }: Base): string | string[] {
  const colors = metaData?.colorLatexValue ?? userData?.color ?? '';
  return typeof colors === 'string' ? colors : [...colors];
}

export function pickColor(statement: Base, index: number, branchesPerElement = 1): string {
  const { userData, metaData } = statement;
  return pick(metaData?.colorLatexValue, index, branchesPerElement) ?? userData?.color ?? '';
}

/** How the lines of the branch with this index look. */
export function pickLook(statement: Base, index: number, branchesPerElement = 1): LineLook {
  const { userData, metaData = {} } = statement;
  return {
    color: pickColor(statement, index, branchesPerElement),
    style: userData?.lineStyle,
    lineWidth: pick(metaData.computedLineWidth, index, branchesPerElement),
    lineOpacity: pick(metaData.computedLineOpacity, index, branchesPerElement),
  };
}

/** Where lines are on unless the user switched them off. */
export function showsLines({ userData }: Base): boolean {
  return userData?.lines ?? true;
}
