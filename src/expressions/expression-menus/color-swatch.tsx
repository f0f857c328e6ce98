/** A square that shows a colour, or stripes of several. */
import './color-swatch.css';
import isValidColor from '#core/lib/validate-color';
import { isLightColor } from '#lib/color-distance';
import { Class, For, IfElse } from '#lmrview';

/** More stripes would be too thin to tell apart. */
const MAX_STRIPES = 10;

interface Stripe {
  key: string;
  color: string;
}

export class ColorSwatch extends Class<{ color: () => unknown }> {
  template() {
    const { color } = this.props;
    return IfElse(() => Array.isArray(color()), {
      true: () => (
        <span class="lmr-color-swatch lmr-color-array">
          <For each={() => sampleColors(color())} key={({ key }) => key}>
            <span class="lmr-color-stripes">
              {({ color }: Stripe) => (
                <span class="lmr-color-array-item" style={{ 'background-color': color }} />
              )}
            </span>
          </For>
        </span>
      ),
      false: () => (
        <span
          class={() => ({ 'lmr-color-swatch': true, 'lmr-light-color': isLightColor(color()) })}
          style={() => ({ 'background-color': asColor(color()) })}
        />
      ),
    });
  }
}

/** Nothing but a colour gets into the page's styles. */
function asColor(color: unknown): string {
  return isValidColor(color) ? color : '#000';
}

/** Colours spread evenly over the list. */
function sampleColors(colors: unknown): Stripe[] {
  if (!Array.isArray(colors)) return [];
  const count = Math.min(colors.length, MAX_STRIPES);
  return Array.from({ length: count }, (_, stripe) => {
    const index = Math.round((stripe * colors.length) / count);
    const color = asColor(colors[index]);
    return { key: `${index}-${color}`, color };
  });
}
