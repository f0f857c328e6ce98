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
  for (const direction of frequencies.size > 0 ? [1, -1] : []) {
    for (let way = 0; way < ways; way++) {
      const moved = new Map(found);
      for (const symbol of frequencies) {
        moved.set(symbol, new Constant(direction * Number(found.get(symbol)?.asValue())));
      }
      for (const [index, { phase }] of waves.entries()) {
        const symbol = phase
          .getDependencies()
          .find((name) => !frequencies.has(name) && phase.polynomialOrder(name) === 1);
        if (symbol === undefined) continue;
        const [angle] = coefficientValues(phase.substitute(found), symbol);
        const halfTurn = (way >> index) % 2 ? Math.PI : 0;
        moved.delete(symbol);
        const [constant, slope] = coefficientValues(phase.substitute(moved), symbol);
        const value = (direction * angle + halfTurn - constant) / slope;
        const turn = Math.abs((2 * Math.PI) / slope);
        const start = startOfTurn(residuals.substitute(moved).boundDomain(symbol), turn);
        moved.set(symbol, new Constant(value - turn * Math.floor((value - start) / turn)));
      }
      yield moved;
    }
  }
}

/** Where the turn begins that the conditions leave a phase. */
function startOfTurn(domain: Domain, turn: number): number {
  if (domain.type !== 'known') return -turn / 2;
  const [min, max] = domain.bounds;
  if (Number.isFinite(min)) return min;
  return Number.isFinite(max) ? max - turn : -turn / 2;
}
