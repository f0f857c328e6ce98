/** The graph settings belong to the graph paper, which draws with them. */
export { GraphSettings } from '#graphing/graph-settings';
