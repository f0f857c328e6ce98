/** From version 4 to 5: one `hidden` field, cells by column, axis settings under new names. */
import { isRecord } from '#core/lib/is-record';
import { earlyStep, has, type Old, without } from './old-state';

const changeItems = earlyStep([4], 5, { expression: migrateExpression, table: migrateTable });

export function migrateState(state: Old): Old {
  // The early step hands the graph on unchanged, so the migrated graph must come after the spread
  // to replace it.
  return { ...changeItems(state), graph: migrateGraph(state.graph) };
}

/**
 * A new setting is written just where its old one is present, so what a state leaves out stays
 * out. One showAxes sets both axes, and one showLabels sets three fields. The mode pi becomes a
 * step of Math.PI, every other mode 0.
 */
function migrateGraph(graph: Old = {}): Old {
  const { showAxes, showLabels, labelXMode, labelYMode, ...rest } = graph;
  const step = (mode: unknown) => (mode === 'pi' ? Math.PI : 0);
  return {
    ...rest,
    ...(has(graph, 'showAxes') && { showXAxis: showAxes, showYAxis: showAxes }),
    ...(has(graph, 'showLabels') && {
      xAxisNumbers: showLabels,
      yAxisNumbers: showLabels,
      polarNumbers: showLabels,
    }),
    ...(has(graph, 'labelXMode') && { xAxisStep: step(labelXMode) }),
    ...(has(graph, 'labelYMode') && { yAxisStep: step(labelYMode) }),
  };
}

function migrateExpression(item: Old): Old {
  const changed = without(item, 'graphed', 'userRequestedGraphing', 'slider');
  // This reads the original item, since the copy has already lost graphed and
  // userRequestedGraphing.
  changed.hidden = isHidden(item);
  if (isRecord(item.color)) changed.color = item.color.value;
  // A state saved as version 4 enters the chain here and skips the step that renames styles, so
  // this word is handled once more.
  if (item.style === 'normal') changed.style = 'SOLID';
  if (item.sliderInterval === 'undefined') changed.sliderInterval = '';
  return changed;
}

/**
 * The newest field wins: hidden, then the opposite of graphed, then userRequestedGraphing. An item
 * with graphed false is hidden; one with none of the three is shown.
 */
function isHidden(item: Old): boolean {
  if (has(item, 'hidden')) return item.hidden;
  if (has(item, 'graphed')) return !item.graphed;
  return item.userRequestedGraphing === 'never';
}

function migrateTable(item: Old): Old {
  const table = without(item, 'rows', 'headings');
  const columns = item.headings ?? item.columns;
  if (!Array.isArray(columns)) return table;
  const rows: unknown[][] | undefined = Array.isArray(item.rows) ? item.rows : undefined;
  // Turns rows into columns: the rows [[1, 2], [3, 4]] give the first column the values [1, 3] and
  // the second [2, 4]. A row that is too short leaves undefined in its place. Without rows, a
  // column keeps the values it has.
  table.columns = columns.map((column, index) => ({
    ...migrateColumn(column),
    ...(rows && { values: rows.map((row) => row?.[index]) }),
  }));
  return table;
}

function migrateColumn(column: Old): Old {
  const { showPoints, showLine, ...rest } = column;
  if (!has(column, 'showPoints') && !has(column, 'showLine')) return rest;
  if (showLine) return { ...rest, columnMode: showPoints ? 'POINTS_AND_LINES' : 'LINES' };
  // With both switches off, the column still needs a mode, so it gets POINTS and is hidden
  // instead.
  return showPoints
    ? { ...rest, columnMode: 'POINTS' }
    : { ...rest, columnMode: 'POINTS', hidden: true };
}
