/** Commands of the audio trace keypad and keys, as calls on the graph paper's audio trace. */
import type GraphingController from '#main/controller';

/**
 * Taken from what the controller returns, without the empty case: the handler returns early when
 * there is no audio graph, so the commands need no check.
 */
type AudioGraph = NonNullable<ReturnType<GraphingController['getAudioGraph']>>;
type Commands = ReadonlyMap<string, (audioGraph: AudioGraph) => void>;

/**
 * These run while the action is still being handled, so their effect comes before subscribers hear
 * of the change. The speed commands move one place from the present index: from 2, 'speed-up' asks
 * for 3.
 */
const immediate: Commands = new Map([
  ['hear-graph', (audioGraph) => audioGraph.hearGraph()],
  ['volume-down', (audioGraph) => audioGraph.adjustVolume('down')],
  ['volume-up', (audioGraph) => audioGraph.adjustVolume('up')],
  ['speed-down', (audioGraph) => audioGraph.adjustPlaybackSpeed(audioGraph.audioSpeedIndex - 1)],
  ['speed-up', (audioGraph) => audioGraph.adjustPlaybackSpeed(audioGraph.audioSpeedIndex + 1)],
  ['describe-point', (audioGraph) => audioGraph.describePoint()],
  ['describe-curve', (audioGraph) => audioGraph.describeCurve()],
]);

/** These dispatch themselves, or need the graph as the action leaves it. */
const afterDispatch: Commands = new Map([
  ['on', (audioGraph) => audioGraph.enterAudioTrace({ fromKeypad: true })],
  ['off', (audioGraph) => audioGraph.exitAudioTrace()],
  ['stop-graph', (audioGraph) => audioGraph.stopGraph()],
  ['previous-point', (audioGraph) => audioGraph.reportMove((it) => it.moveToPoint(-1))],
  ['next-point', (audioGraph) => audioGraph.reportMove((it) => it.moveToPoint(1))],
  ['previous-poi', (audioGraph) => audioGraph.reportMove((it) => it.moveToPOI(-1))],
  ['next-poi', (audioGraph) => audioGraph.reportMove((it) => it.moveToPOI(1))],
  ['previous-curve', (audioGraph) => audioGraph.agNavigator.prevCurve()],
  ['next-curve', (audioGraph) => audioGraph.agNavigator.nextCurve()],
]);

/**
 * Looks the command up in both maps; a name found in neither does nothing. Without an audio graph
 * it returns before the shortcuts event too, so a calculator that has none shows no shortcuts.
 */
export function handleAudioTraceCommand(controller: GraphingController, command: string) {
  const audioGraph = controller.getAudioGraph();
  if (!audioGraph) return;
  if (command === 'keyboard-shortcuts') controller.enqueueEvent('showHotkeysModal');
  immediate.get(command)?.(audioGraph);
  const later = afterDispatch.get(command);
  // The callback keeps the audio graph found above and does not ask the controller for it again.
  if (later) controller.runAfterDispatch(() => later(audioGraph));
}

/** From 0 to 4. */
export function setAudioTraceSpeed(controller: GraphingController, speed: number) {
  // Runs within the action, like the commands in `immediate`, and does nothing without an audio
  // graph.
  controller.getAudioGraph()?.adjustPlaybackSpeed(speed);
}
