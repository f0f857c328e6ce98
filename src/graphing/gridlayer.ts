/**
 * The paper under the graphs: grid, axes, their numbers and their labels. Positions are pixels of
 * the paper; lines of one pixel stand on half numbers.
 */
import * as computeStepSizes from './computestepsizes';
import type { DrawingContext } from './drawing-context';
import type { Frame } from './frame';
import { drawAxes } from './gridlayer/axes';
import { drawCartesianGrid, drawPolarGrid } from './gridlayer/grid';
import { drawLabels } from './gridlayer/labels';
import { drawCartesianStepNumbers, placeCartesianStepNumbers } from './gridlayer/numbers';
import { drawPolarStepNumbers, placePolarStepNumbers } from './gridlayer/polar-numbers';
import type { Bands } from './gridlayer/texts';
import * as SvgGroups from './svg-groups';

export class GridLayer {
  /** The axis that the user is scaling stands out. Numbers keep clear of the obstacles. */
  redrawToCtx({
    ctx,
    projection,
    scaleAxis,
    obstacles: covered = [],
  }: Pick<Frame, 'ctx' | 'projection' | 'scaleAxis'> & Partial<Pick<Frame, 'obstacles'>>) {
    const { showGrid, polarMode } = projection.settings;
    SvgGroups.save(ctx, 'graphpaper');
    let drawNumbers: () => Bands;
    if (showGrid && polarMode) {
      const steps = computeStepSizes.polar(projection);
      const numbers = placePolarStepNumbers(projection, steps, covered);
      drawInGroup(ctx, 'grid', () => drawPolarGrid(ctx, projection, steps, numbers));
      drawNumbers = () => drawPolarStepNumbers(ctx, projection, numbers);
    } else {
      const steps = computeStepSizes.cartesian(projection);
      const numbers = placeCartesianStepNumbers(projection, steps, covered);
      if (showGrid) {
        drawInGroup(ctx, 'grid', () => drawCartesianGrid(ctx, projection, steps, numbers));
      }
      drawNumbers = () => drawCartesianStepNumbers(ctx, projection, numbers);
    }
    drawInGroup(ctx, 'axis', () => {
      drawAxes(ctx, projection, scaleAxis);
      drawLabels(ctx, projection, drawNumbers());
    });
    SvgGroups.restore(ctx);
  }
}

function drawInGroup(ctx: DrawingContext, name: string, draw: () => void) {
  SvgGroups.save(ctx, name);
  draw();
  SvgGroups.restore(ctx);
}
