/** Tiles for the colours of the palette and for those that the user has defined as variables. */
import './color-picker.css';
import { getColorName } from '#core/lib/color-helpers';
import { isLightColor } from '#lib/color-distance';
import { getMathspeakFromText } from '#lib/mathspeak';
import { Tooltip } from '#lib/tooltip';
import { Class, For, If } from '#lmrview';
import type GraphingController from '#main/controller';
import type { StyledModel } from './base-menu-section';
import { ColorSwatch } from './color-swatch';

interface ColorPickerProps {
  controller: () => GraphingController;
  model: () => StyledModel;
  /** The colour of the palette to mark. */
  selectedColor: () => string;
  /**
   * Gets the value of the colour, not the name it has in the palette.
   */
  onColorSelected: (color: string) => void;
  /** Gets the variable of the colour as LaTeX. */
  onCustomColorSelected: (assignmentLatex: string) => void;
  hideCustomColors?: () => boolean;
}

/**
 * What palette and custom tiles have in common. The colour is of unknown type because a variable
 * may hold a list, which the swatch draws as stripes. All of it but the handler is read through
 * functions, so a tile can follow later changes.
 */
interface Tile {
  color: () => unknown;
  label: () => string;
  isSelected: () => boolean;
  onTap: () => void;
}

/**
 * Custom tiles are padded to a multiple of this number.
 */
const TILES_IN_ROW = 6;

/** Cells without a colour fill the last row; no variable is written like their keys. */
const isPlaceholder = (key: string) => key.startsWith('placeholder ');

/**
 * Two groups of tiles share `_renderTile`. Palette tiles are identified by their name and chosen
 * by value; custom tiles are identified and chosen by the LaTeX of their variable, so that the
 * item refers to the variable and not to a copy of its present colour.
 */
export class ColorPicker extends Class<ColorPickerProps> {
  template() {
    const { controller, onColorSelected } = this.props;
    return (
      <div class="lmr-color-picker">
        <For each={() => Object.keys(controller().getColors())}>
          <div class="lmr-color-tiles lmr-do-not-blur">
            {(name: string) => {
              // The loop runs over names, and the colour is looked up at each use, so the tile
              // follows a palette that changes its value under the same name.
              const getColor = () => controller().getColors()[name];
              return this._renderTile({
                color: getColor,
                label: () => getColorName(controller(), getColor()),
                isSelected: () => this.isSelected(getColor()),
                onTap: () => onColorSelected(getColor()),
              });
            }}
          </div>
        </For>
        <If predicate={() => this.getUniqueCustomColors().length > 0}>
          {() => (
            <For each={() => this.getUniqueCustomColors()}>
              <div class="lmr-color-tiles lmr-do-not-blur">
                {(latex: string) => (isPlaceholder(latex) ? <span /> : this._renderCustom(latex))}
              </div>
            </For>
          )}
        </If>
      </div>
    );
  }

  private _renderCustom(assignmentLatex: string) {
    const { onCustomColorSelected } = this.props;
    return (
      <Tooltip tooltip={assignmentLatex} renderAsLatex={true}>
        {this._renderTile({
          color: () => this._getValue(assignmentLatex),
          label: () => getMathspeakFromText(assignmentLatex),
          // Compares the variables and not their values: of two variables with the same colour
          // only the chosen one is marked.
          isSelected: () => this.props.model().colorLatex === assignmentLatex,
          onTap: () => onCustomColorSelected(assignmentLatex),
        })}
      </Tooltip>
    );
  }

  private _renderTile({ color, label, isSelected, onTap }: Tile) {
    return (
      <div
        class={() => ({ 'lmr-color-tile': true, 'lmr-light-color': isLightColor(color()) })}
        role="button"
        tabindex="0"
        handleevent="true"
        aria-label={label}
        aria-pressed={isSelected}
        onTap={onTap}
      >
        <ColorSwatch color={color} />
        <If predicate={isSelected}>{() => <i class="lmr-icon-check" aria-hidden="true" />}</If>
      </div>
    );
  }

  /** A colour of the palette is not marked while a variable gives the item its colour. */
  isSelected(color: string): boolean {
    const { model, selectedColor } = this.props;
    const { colorLatex } = model();
    // The item's variable counts only while it has a tile. If it was deleted, is defined twice or
    // custom colours are hidden, the palette tile that matches the displayed colour is marked
    // instead, so the picker does not lose its mark needlessly.
    const isCustom = colorLatex !== '' && this.getUniqueCustomColors().includes(colorLatex);
    return !isCustom && selectedColor() === color;
  }

  /** The variables that are defined just once, filled up with placeholders to whole rows. */
  getUniqueCustomColors(): string[] {
    const { controller, hideCustomColors } = this.props;
    // An empty list removes the whole custom group and makes `isSelected` treat the item's colour
    // as one of the palette.
    if (hideCustomColors?.()) return [];
    const variables = controller()
      .getAllColorAssignments()
      .map(({ assignmentLatex }) => assignmentLatex);
    // First and last position differ for a repeated variable, so all its entries drop out, not
    // just the later ones: a, b, a leaves b.
    const unique = variables.filter(
      (latex) => variables.indexOf(latex) === variables.lastIndexOf(latex),
    );
    // Eight variables get 'placeholder 8' to 'placeholder 11', which makes twelve cells. The
    // growing length keeps the keys distinct, and an empty list stays empty because 0 % 6 is 0.
    while (unique.length % TILES_IN_ROW > 0) unique.push(`placeholder ${unique.length}`);
    return unique;
  }

  /**
   * The tile knows just the LaTeX, so the id is searched for at each call. The result is undefined
   * once no assignment has this LaTeX any more.
   */
  private _getValue(assignmentLatex: string): unknown {
    const controller = this.props.controller();
    const assignment = controller
      .getAllColorAssignments()
      .find((candidate) => candidate.assignmentLatex === assignmentLatex);
    return assignment && controller.getColorById(assignment.id);
  }
}
