/** The round icon at the left of a row. A short text, such as "graph-dashed", says what it shows. */
import './circular-icon-view.css';
import isValidColor from '#core/lib/validate-color';
import { pictureStyle } from '#lib/coerce-url';
import { Class, If } from '#lmrview';
import { ColorSwatch } from './expression-menus/color-swatch';

/**
 * Everything but the type is optional, and each value is a function, so that the icon reads the
 * present state at every update instead of the one it was made with.
 */
interface CircularIconProps {
  /**
   * Besides choosing the glyphs, "hidden" overrules the fill, the stripes and the picture, and
   * "loading" brings in the spinner.
   */
  iconType: () => string;
  /** A colour, or a list of colours that fills the icon with stripes. */
  backgroundColor?: () => string | readonly string[] | undefined;
  /**
   * Colours the main glyph only. The one under it is given an opacity and no colour.
   */
  foregroundColor?: () => string | undefined;
  /** The icon stands on the colour of selected rows. */
  whiteIcon?: () => boolean;
  semiTransparent?: () => boolean;
  /**
   * "rotated" has a class of its own and the three sizes share a pattern, so an icon is either
   * rotated or sized, not both.
   */
  iconModifier?: () => 'medium' | 'large' | 'small' | 'rotated' | 'none';
  /** The address of a picture. */
  backgroundImage?: () => string | undefined;
  /**
   * Fades the picture alone, not the whole icon. Without it the picture is opaque.
   */
  backgroundOpacity?: () => number;
}

/** The classes of the glyph and of the one under it, whose opacity follows. */
type Glyphs = [glyph?: string, background?: string, opacity?: number];

/**
 * The second class is mostly the filling of an outline, so "polygon-none-filled" leaves the first
 * place undefined to show a filling without a border. The entries with an empty list are needed
 * too: without its entry, "loading" would be taken for the name of a glyph and rendered as an
 * extra one beside the spinner.
 */
const glyphsByType = new Map<string, Glyphs>([
  ['folder', ['lmr-icon-folder']],
  ['play', ['lmr-icon-play']],
  ['pause', ['lmr-icon-pause']],
  ['fraction', ['lmr-icon-fraction']],
  ['polygon-dashed', ['lmr-icon-polygon-dashed']],
  ['polygon-dashed-filled', ['lmr-icon-polygon-dashed', 'lmr-icon-polygon-filled', 0.5]],
  ['polygon-dotted', ['lmr-icon-polygon-dotted']],
  ['polygon-dotted-filled', ['lmr-icon-polygon-dotted', 'lmr-icon-polygon-filled', 0.5]],
  ['polygon-default', ['lmr-icon-polygon-solid']],
  ['polygon-default-filled', ['lmr-icon-polygon-solid', 'lmr-icon-polygon-filled', 0.5]],
  ['polygon-none-filled', [undefined, 'lmr-icon-polygon-filled', 0.5]],
  ['graph-dashed', ['lmr-icon-parametric-dashed']],
  ['parametric-dashed-filled', ['lmr-icon-parametric-dashed', 'lmr-icon-parametric-filled', 0.5]],
  ['graph-dotted', ['lmr-icon-parametric-dotted']],
  ['parametric-dotted-filled', ['lmr-icon-parametric-dotted', 'lmr-icon-parametric-filled', 0.5]],
  ['graph-default', ['lmr-icon-parametric-solid']],
  ['parametric-default-filled', ['lmr-icon-parametric-solid', 'lmr-icon-parametric-filled', 0.5]],
  ['parametric-none-filled', [undefined, 'lmr-icon-parametric-filled', 0.5]],
  ['movable-horizontal', ['lmr-icon-move-horizontal']],
  ['movable-vertical', ['lmr-icon-move-vertical']],
  ['movable-both', ['lmr-icon-move']],
  ['point-default', ['lmr-icon-point']],
  ['point-open', ['lmr-icon-open']],
  ['point-cross', ['lmr-icon-cross']],
  ['table-points', ['lmr-icon-points']],
  ['table-lines', ['lmr-icon-lines-solid']],
  ['table-points-and-lines', ['lmr-icon-points', 'lmr-icon-lines-solid', 1]],
  ['inequality', ['lmr-icon-shaded-inequality-dash']],
  [
    'shaded-inequality',
    ['lmr-icon-shaded-inequality-dash', 'lmr-icon-shaded-inequality-shade2', 0.5],
  ],
  ['boxplot', ['lmr-icon-boxplot']],
  ['dotplot-default', ['lmr-icon-dotplot-default']],
  ['dotplot-open', ['lmr-icon-dotplot-open']],
  ['dotplot-cross', ['lmr-icon-dotplot-cross']],
  ['histogram', ['lmr-icon-histogram', 'lmr-icon-histogram-fill', 0.5]],
  ['unfilled-distribution', ['lmr-icon-distribution']],
  ['filled-distribution', ['lmr-icon-distribution', 'lmr-icon-distribution-fill', 0.5]],
  ['check', ['lmr-icon-check']],
  ['none', []],
  ['background', []],
  ['hidden', []],
  ['loading', []],
]);

/** Drawn as a ring instead of a disc. */
const ringTypes = new Set(['folder', 'pause', 'play', 'fraction']);

/**
 * The outer span carries the fill and the state classes, and the layers inside come and go on
 * their own conditions. Their order in the template is stripes, picture, lower glyph, main glyph,
 * spinner. A single colour becomes the background of the outer span, while a list needs the swatch
 * as an element of its own.
 */
export class CircularIconView extends Class<CircularIconProps> {
  /**
   * The address written last, kept so that an update with the same one can skip the work.
   */
  private _shownAddress: string | undefined;

  template() {
    const { backgroundColor, foregroundColor } = this.props;
    return (
      <span
        class={() => this._getClasses()}
        style={() => ({ 'background-color': this._getFill() })}
        aria-hidden="true"
      >
        <If predicate={() => !this._isHidden() && Array.isArray(backgroundColor?.())}>
          {() => <ColorSwatch color={() => backgroundColor?.()} />}
        </If>
        <If predicate={() => this._hasPicture()}>
          {() => (
            <span
              class="lmr-background-image"
              didMount={(element) => this._showPicture(element)}
              didUpdate={(element) => this._showPicture(element)}
            />
          )}
        </If>
        <If predicate={() => this._getGlyphs()[1]}>
          {() => (
            <i
              class={() => `${this._getGlyphs()[1]} lmr-layered-icon`}
              style={() => ({ opacity: this._getGlyphs()[2] })}
            />
          )}
        </If>
        <If predicate={() => this._getGlyphs()[0]}>
          {() => (
            <i
              class={() => `${this._getGlyphs()[0]} lmr-layered-icon`}
              style={() => ({ color: foregroundColor?.() })}
            />
          )}
        </If>
        <If predicate={() => this.props.iconType() === 'loading'}>
          {() => <span class="lmr-spinner" />}
        </If>
      </span>
    );
  }

  /** An address is no text for a style attribute. Long ones are only read when they are new. */
  private _showPicture({ style }: HTMLElement) {
    const { backgroundImage, backgroundOpacity } = this.props;
    const address = backgroundImage?.() ?? '';
    // The second condition is for an element that was just mounted. If a picture is taken away and
    // the same one comes back, the address equals the remembered one, yet the new element has no
    // background, and without this test it would stay blank.
    if (address !== this._shownAddress || style.backgroundImage === '') {
      this._shownAddress = address;
      style.backgroundImage = pictureStyle(address);
    }
    // Stands outside the condition, since the opacity can change while the address does not. An
    // opacity of 0 is kept, because only a missing value turns into 1.
    style.opacity = String(backgroundOpacity?.() ?? 1);
  }

  /**
   * Each class is worked out afresh from the props. A "folder", for example, is a ring, so it gets
   * the thick outline and not the class for coloured icons.
   */
  private _getClasses() {
    const { iconType, whiteIcon, semiTransparent, iconModifier } = this.props;
    const type = iconType();
    const modifier = iconModifier?.() ?? 'none';
    const isRing = ringTypes.has(type);
    // The type "background" is not in this list by itself: with an address it is plain because of
    // the picture, and with an empty address it counts as a coloured icon.
    const isPlain = isRing || this._isHidden() || this._hasPicture() || type === 'loading';
    return {
      'lmr-do-not-blur': true,
      'lmr-circular-icon': true,
      'lmr-thick-outline': isRing,
      'lmr-white-icon': whiteIcon?.(),
      'lmr-hidden': this._isHidden(),
      'lmr-semi-transparent': semiTransparent?.(),
      'lmr-colored-icon': !isPlain,
      'lmr-has-background-image': this._hasPicture(),
      [`lmr-modifier-size-${modifier}`]: modifier !== 'none' && modifier !== 'rotated',
      'lmr-modifier-rotated': modifier === 'rotated',
    };
  }

  private _isHidden(): boolean {
    return this.props.iconType() === 'hidden';
  }

  /**
   * An empty address means no picture, the same as a missing one.
   */
  private _hasPicture(): boolean {
    return !this._isHidden() && Boolean(this.props.backgroundImage?.());
  }

  /** A type that is not known names a glyph itself. */
  private _getGlyphs(): Glyphs {
    const type = this.props.iconType();
    // Only a missing entry falls back to the type. "none" finds its empty list, so both glyph
    // places are undefined and neither is rendered.
    return glyphsByType.get(type) ?? [type];
  }

  private _getFill(): string | undefined {
    const fill = this.props.backgroundColor?.();
    // Anything that does not pass as a colour leaves the background unset instead of reaching the
    // style.
    return !this._isHidden() && isValidColor(fill) ? fill : undefined;
  }
}
