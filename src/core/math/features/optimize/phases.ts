/**
 * The same curve can be written in many ways. A wave starts a turn later, half a turn later with the opposite
 * amplitude, or runs backwards; growth to a limit is decline, upside down. A search can end hundreds of turns away,
 * and where conditions rule out one way, they may allow another.
 */
import { Constant, type Expression } from '#parsenodes';
import type { Domain } from '../../domaintypes';
import type { ConstantValues, SymbolValues } from '../../reparameterization';
import { coefficientValues } from '../polynomialcoefficients';
import { withoutConditions } from './conditions';
import { compileError } from './row-functions';
import { type Fit, fitResidualTree, type Task } from './search';
import { findWaves, type Wave } from './waves';

/** Of more phases than that, the others keep the signs of their amplitudes. */
const mostTurnedPhases = 3;

/**
 * The same curve written in the first way that the conditions allow, if there is one: with positive amplitudes where
 * that can be, unless there were negative ones before.
 */
export function writeUsually({ residuals, keepRows, known }: Task, fit: Fit): Fit | undefined {
  const free = withoutConditions(residuals);
  const symbols = free.getDependencies();
  const linearSubset = free.findLinearSubset(symbols);
  const amplitudes = symbols.filter((_, index) => linearSubset[index]);
  const fitAmplitudes = (moved: ConstantValues): ConstantValues => {
    const others = new Map([...moved].filter(([symbol]) => !amplitudes.includes(symbol)));
    const rest = { residuals: free.substitute(others), keepRows };
    const { parameters } = fitResidualTree({ ...rest, known: { previous: moved, stored: moved } });
    return new Map([...moved, ...parameters]);
  };

  const errorAt = compileError(residuals, keepRows);
  const errorOfCurve = compileError(free, keepRows);
  const zeros = amplitudes.map((symbol) => [symbol, new Constant(0)] as const);
  const unfitted = errorOfCurve(new Map([...fit.parameters, ...zeros]));
  // Where the curve meets the data, the errors are those of rounding.
  const mostError = 1.000001 * errorOfCurve(fit.parameters) + 2 ** -70 * unfitted;
  const isSameCurve = (error: number) => Number.isFinite(error) && error <= mostError;
  const write = (moved: ConstantValues): Fit | undefined => {
    const parameters = isSameCurve(errorAt(moved)) ? moved : fitAmplitudes(moved);
    const error = errorAt(parameters);
    return isSameCurve(error) ? { ...fit, parameters, error } : undefined;
  };

  let written: Fit | undefined;
  for (const moved of movePhases(residuals, fit.parameters)) {
    written = write(moved);
    if (written) break;
  }
  const countNegative = (values: SymbolValues) =>
    amplitudes.filter((symbol) => numberOf(symbol, values) < 0).length;
  const wasNegative = countNegative(known.previous) + countNegative(known.stored) > 0;
  if (!written || wasNegative) return written;
  for (const symbol of symbols.filter((name) => !amplitudes.includes(name))) {
    if (countNegative(written.parameters) === 0) break;
    const turned = turnOver(free, written.parameters, symbol);
    const other = turned && write(turned);
    if (other && countNegative(other.parameters) < countNegative(written.parameters)) {
      written = other;
    }
  }
  return written;
}

/** The parameters with one that may turn the curve upside down: a phase by half a turn, or another made positive. */
function turnOver(
  residuals: Expression,
  found: ConstantValues,
  symbol: string,
): ConstantValues | undefined {
  const value = numberOf(symbol, found);
  const phases = findShifts(findWaves(residuals)).get(symbol);
  if (!phases && !(value < 0)) return undefined;
  const turned = phases ? value - (Math.sign(value) * findTurn(phases, symbol, found)) / 2 : -value;
  return new Map(found).set(symbol, new Constant(turned));
}

function numberOf(symbol: string, values: SymbolValues): number {
  const value = values.get(symbol);
  return value instanceof Constant ? Number(value.asValue()) : Number.NaN;
}

/**
 * The parameters with phases that give the same waves, once the amplitudes follow: first without whole turns, if
 * there are any, then as they were found, then in every other way.
 */
function* movePhases(residuals: Expression, found: ConstantValues): Generator<ConstantValues> {
  const waves = findWaves(withoutConditions(residuals));
  const frequencies = findFrequencies(waves);
  const shifts = [...findShifts(waves)];
  const numberAt = (symbol: string) => numberOf(symbol, found);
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

function findFrequencies(waves: readonly Wave[]): ReadonlySet<string> {
  return new Set(waves.flatMap(({ frequency }) => frequency.getDependencies()));
}

/** The parameters that move waves along the data, with the phases of these waves. */
function findShifts(waves: readonly Wave[]): ReadonlyMap<string, Expression[]> {
  const frequencies = findFrequencies(waves);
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
