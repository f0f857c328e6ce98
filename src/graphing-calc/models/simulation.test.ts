/*
 * Drives a simulation through a test controller and checks what reaches the engine and what is
 * read from its answers. Object identity stands for "not sent again", so `toBe` matters there
 * where `toEqual` would prove nothing.
 */
import { expect, test } from 'vitest';
import * as Simulation from './simulation';
import { TestController } from './test-controller';

test('a simulation is sent again when it moved or changed, and only then', () => {
  const controller = new TestController([
    { type: 'simulation', id: '1' },
    { type: 'expression', id: '2' },
  ]);
  const simulation = controller.get('simulation', '1');
  const sent = simulation.cachedParsableState;
  controller.act(simulation, () => Simulation.setIsPlaying(simulation, true));
  // Playing is no part of what the engine gets, so the very same object must stay.
  expect(simulation.cachedParsableState).toBe(sent);
  controller.act(simulation, () => Simulation.setFPS(simulation, '30'));
  expect(simulation.cachedParsableState).toMatchObject({ fps: '30', index: 0 });
  expect(simulation.cachedParsableState).not.toBe(sent);
});

test('the outputs are the variables that the engine found for the rules', () => {
  const controller = new TestController([{ type: 'simulation', id: '1' }]);
  const simulation = controller.get('simulation', '1');
  Simulation.addClickableInfoRule(simulation, '2');
  // Plain objects inherit a property of this name, so a lookup by rule id must not mistake it for
  // an answer of the engine.
  Simulation.addClickableInfoRule(simulation, 'constructor');
  controller.answer('1', { fps: -5, clickableinfo_data: { 1: { identifier: 'a' }, 2: {} } });
  expect([...Simulation.getAllOutputs(simulation)]).toEqual(['a']);
  expect(Simulation.isIdentifierAnOutput(simulation, 'a')).toBe(true);
  expect(Simulation.getEvaluatedFPS(simulation)).toBe(0);
});
