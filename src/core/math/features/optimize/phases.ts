/**
 * The same wave can be written in many ways: it starts a turn later, half a turn later with the opposite
 * amplitude, or runs backwards. Where conditions rule out one way, they may allow another.
 */
import { Constant, type Expression } from '#parsenodes';
import type { Domain } from '../../domaintypes';
import type { ConstantValues } from '../../reparameterization';
import { coefficientValues } from '../polynomialcoefficients';
import { withoutConditions } from './conditions';
import { findWaves } from './waves';

/** Of more waves than that, the others keep the signs of their amplitudes. */
const mostTurnedWaves = 3;

/** The parameters with all phases where the conditions want them. Amplitudes are left as they are. */
export function* movePhases(
  residuals: Expression,
  found: ConstantValues,
): Generator<ConstantValues> {
  const waves = findWaves(withoutConditions(residuals));
  const frequencies = new Set(waves.flatMap(({ frequency }) => frequency.getDependencies()));
  const ways = 2 ** Math.min(waves.length, mostTurnedWaves);
  for (const direction of waves.length > 0 ? [1, -1] : []) {
    for (let way = 0; way < ways; way++) {
      const moved = new Map(found);
      for (const symbol of frequencies) {
        moved.set(symbol, new Constant(direction * Number(found.get(symbol)?.asValue())));
      }
      for (const [index, { phase }] of waves.entries()) {
        const symbol = findShift(phase, frequencies);
        if (symbol === undefined) continue;
        const [angle] = coefficientValues(phase.substitute(found), symbol);
        const halfTurn = (way >> index) % 2 ? Math.PI : 0;
        moved.delete(symbol);
        const [constant, slope] = coefficientValues(phase.substitute(moved), symbol);
        const value = (direction * angle + halfTurn - constant) / slope;
        const turn = Math.abs((2 * Math.PI) / slope);
        const domain = residuals.substitute(moved).boundDomain(symbol);
        moved.set(symbol, moveNearZero(value, turn, domain));
      }
      yield moved;
    }
  }
}

/** The parameters without the whole turns of phases, if any: a search can end hundreds of them away. */
export function withoutTurns(
  residuals: Expression,
  found: ConstantValues,
): ConstantValues | undefined {
  const withOthers = (node: Expression, symbol: string) =>
    node.substitute(new Map([...found].filter(([name]) => name !== symbol)));
  const slopes = new Map<string, number>();
  for (const { phase, frequency } of findWaves(residuals)) {
    const symbol = findShift(phase, new Set(frequency.getDependencies()));
    if (symbol === undefined) continue;
    const [, slope] = coefficientValues(withOthers(phase, symbol), symbol);
    slopes.set(symbol, commonDivisor(Math.abs(slope), slopes.get(symbol) ?? 0));
  }
  let moved: ConstantValues | undefined;
  for (const [symbol, slope] of slopes) {
    const turn = (2 * Math.PI) / slope;
    const value = Number(found.get(symbol)?.asValue());
    if (!(Math.abs(value) > turn)) continue;
    const domain = withOthers(residuals, symbol).boundDomain(symbol);
    moved = new Map(moved ?? found).set(symbol, moveNearZero(value, turn, domain));
  }
  return moved;
}

/** The parameter that moves a wave along the data. */
function findShift(phase: Expression, frequencies: ReadonlySet<string>): string | undefined {
  return phase
    .getDependencies()
    .find((name) => !frequencies.has(name) && phase.polynomialOrder(name) === 1);
}

/** Of the slopes of waves that share a phase: they are all the same again after a turn of this one. */
function commonDivisor(a: number, b: number): number {
  return b > 1e-6 * a ? commonDivisor(b, Math.abs(a - b * Math.round(a / b))) : a;
}

/** Moves a phase by whole turns, as near to 0 as the conditions allow. */
function moveNearZero(value: number, turn: number, domain: Domain): Constant {
  const [min, max] = domain.type === 'known' ? domain.bounds : [-turn / 2, turn / 2];
  const start = Math.max(min, Math.min(max - turn, -turn / 2));
  return new Constant(value - turn * Math.floor((value - start) / turn));
}
