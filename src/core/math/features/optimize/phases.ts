/**
 * The same wave can be written in many ways: it starts a turn later, half a turn later with the opposite
 * amplitude, or runs backwards. A search can end hundreds of turns away, and where conditions rule out one
 * way, they may allow another.
 */
import { Constant, type Expression } from '#parsenodes';
import type { Domain } from '../../domaintypes';
import type { ConstantValues } from '../../reparameterization';
import { coefficientValues } from '../polynomialcoefficients';
import { withoutConditions } from './conditions';
import { compileError } from './row-functions';
import { type Fit, fitResidualTree, type Task } from './search';
import { findWaves, type Wave } from './waves';

/** Of more phases than that, the others keep the signs of their amplitudes. */
const mostTurnedPhases = 3;

/** The same curve with its waves written in the first way that the conditions allow, if there is one. */
export function writeWaves({ residuals, keepRows }: Task, fit: Fit): Fit | undefined {
  const free = withoutConditions(residuals);
  const symbols = free.getDependencies();
  const linearSubset = free.findLinearSubset(symbols);
  const amplitudes = symbols.filter((_, index) => linearSubset[index]);
  const fitAmplitudes = (moved: ConstantValues): ConstantValues => {
    const others = new Map([...moved].filter(([symbol]) => !amplitudes.includes(symbol)));
    const known = { previous: moved, stored: moved };
    const { parameters } = fitResidualTree({ residuals: free.substitute(others), keepRows, known });
    return new Map([...moved, ...parameters]);
  };

  const errorAt = compileError(residuals, keepRows);
  const errorOfCurve = compileError(free, keepRows);
  const zeros = amplitudes.map((symbol) => [symbol, new Constant(0)] as const);
  const unfitted = errorOfCurve(new Map([...fit.parameters, ...zeros]));
  // Where the curve meets the data, the errors are those of rounding.
  const mostError = 1.000001 * errorOfCurve(fit.parameters) + 2 ** -70 * unfitted;
  const isSameCurve = (error: number) => Number.isFinite(error) && error <= mostError;
  for (const moved of movePhases(residuals, fit.parameters)) {
    const parameters = isSameCurve(errorAt(moved)) ? moved : fitAmplitudes(moved);
    const error = errorAt(parameters);
    if (isSameCurve(error)) return { ...fit, parameters, error };
  }
  return undefined;
}

/**
 * The parameters with phases that give the same waves, once the amplitudes follow: first without whole turns, if
 * there are any, then as they were found, then in every other way.
 */
function* movePhases(residuals: Expression, found: ConstantValues): Generator<ConstantValues> {
  const waves = findWaves(withoutConditions(residuals));
  const frequencies = new Set(waves.flatMap(({ frequency }) => frequency.getDependencies()));
  const shifts = [...findShifts(waves, frequencies)];
  const numberAt = (symbol: string) => Number(found.get(symbol)?.asValue());
  const move = (direction: number, way: number) => {
    const moved = new Map(found);
    for (const symbol of frequencies) {
      moved.set(symbol, new Constant(direction * numberAt(symbol)));
    }
    for (const [index, [symbol, phases]] of shifts.entries()) {
      const [angle] = coefficientValues(phases[0].substitute(found), symbol);
      const halfTurn = (way >> index) % 2 ? Math.PI : 0;
      moved.delete(symbol);
      const [constant, slope] = coefficientValues(phases[0].substitute(moved), symbol);
      const value = (direction * angle + halfTurn - constant) / slope;
      const domain = residuals.substitute(moved).boundDomain(symbol);
      moved.set(symbol, moveNearZero(value, findTurn(phases, symbol, moved), domain));
    }
    return moved;
  };

  const isFar = ([symbol, phases]: [string, Expression[]]) =>
    Math.abs(numberAt(symbol)) > findTurn(phases, symbol, found);
  if (shifts.some(isFar)) yield move(1, 0);
  yield found;
  const ways = 2 ** Math.min(shifts.length, mostTurnedPhases);
  for (const direction of waves.length > 0 ? [1, -1] : []) {
    for (let way = 0; way < ways; way++) yield move(direction, way);
  }
}

/** The parameters that move waves along the data, with the phases of these waves. */
function findShifts(
  waves: readonly Wave[],
  frequencies: ReadonlySet<string>,
): ReadonlyMap<string, Expression[]> {
  const shifts = new Map<string, Expression[]>();
  for (const { phase } of waves) {
    const symbol = phase
      .getDependencies()
      .find((name) => !frequencies.has(name) && phase.polynomialOrder(name) === 1);
    if (symbol !== undefined) shifts.set(symbol, [...(shifts.get(symbol) ?? []), phase]);
  }
  return shifts;
}

/** How far the parameter has to go until all its waves are the same again. */
function findTurn(phases: readonly Expression[], symbol: string, known: ConstantValues): number {
  const others = new Map([...known].filter(([name]) => name !== symbol));
  const slopes = phases.map((phase) => coefficientValues(phase.substitute(others), symbol)[1]);
  return (2 * Math.PI) / slopes.map(Math.abs).reduce(findCommonDivisor);
}

function findCommonDivisor(a: number, b: number): number {
  return b > 1e-6 * a ? findCommonDivisor(b, Math.abs(a - b * Math.round(a / b))) : a;
}

/** Moves a phase by whole turns, as near to 0 as the conditions allow. */
function moveNearZero(value: number, turn: number, domain: Domain): Constant {
  const [min, max] = domain.type === 'known' ? domain.bounds : [-turn / 2, turn / 2];
  const start = Math.max(min, Math.min(max - turn, -turn / 2));
  return new Constant(value - turn * Math.floor((value - start) / turn));
}
