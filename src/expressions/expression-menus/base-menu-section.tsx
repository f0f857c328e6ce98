/**
 * What the sections of the menus for expressions and table columns have in common: a title with a
 * switch, fields for values and the choice of the colour.
 */
import './base-menu-section.css';
import type { DragMode } from '#core/lib/dragmode';
import { getDisplayColor } from '#graphing-calc/models/abstract-item';
import type { ExpressionModel } from '#graphing-calc/models/expression';
import type { NumericMenuField } from '#graphing-calc/models/focus';
import type { TableColumnModel } from '#graphing-calc/models/table';
import { Tooltip } from '#lib/tooltip';
import type { Gravity } from '#lib/tooltip-view';
import { If, type LMRElement, type LMRView } from '#lmrview';
import { MathInput } from '#main/math-input';
import { ItemPartView } from '../item-part-view';
import { ColorPicker } from './color-picker';
import { ToggleView } from './toggle-view';

export type StyledModel = ExpressionModel | TableColumnModel;

interface SectionProps {
  /** Its content is shown. */
  isOpen: () => boolean;
  /** It has the colours, which a menu shows only once. */
  isFirstOpenSection: () => boolean;
}

/** The styles that both kinds of items have. */
type Styles = Pick<
  TableColumnModel,
  | 'color'
  | 'colorLatex'
  | 'dragMode'
  | 'lineOpacity'
  | 'lineStyle'
  | 'lineWidth'
  | 'pointOpacity'
  | 'pointSize'
  | 'pointStyle'
>;

/** Every style has an action for expressions and one for columns, named after it. */
type StyleAction = {
  [Name in keyof Styles]: Pick<Styles, Name> &
    (
      | { type: `set-item-${Lowercase<Name>}`; id: string }
      | ({ type: `set-tablecolumn-${Lowercase<Name>}` } & ReturnType<typeof getColumnIds>)
    );
}[keyof Styles];

/** Ids of messages are given for what the field is called. */
interface ValueField {
  key: NumericMenuField;
  icon: string;
  tooltip: string;
  /** Above unless given: another field may stand below. */
  tooltipGravity?: Gravity;
  label: string;
  /** The attribute `data-lmr-label`. */
  dataLabel: string;
  latex: () => string;
  placeholder: () => string;
  isValid: () => boolean;
  /** Called only with new texts. */
  onChange: (latex: string) => void;
}

interface SectionFace {
  /** The id of the message. */
  heading: string;
  /** Without a switch the section cannot be closed. */
  toggle?: LMRElement | LMRView;
  content: () => LMRElement | LMRView;
}

export abstract class BaseMenuSection<Model extends StyledModel = StyledModel> extends ItemPartView<
  Model,
  SectionProps
> {
  /** An expression's definition may not allow what the expression asks for. */
  getDragMode(): DragMode {
    const { model } = this;
    return (model.type === 'expression' && model.reconciledDragMode) || model.dragMode;
  }

  protected setStyle<Name extends keyof Styles>(name: Name, value: Styles[Name]) {
    const { controller, id, model } = this;
    const style = name.toLowerCase();
    const action =
      model.type === 'header'
        ? { type: `set-tablecolumn-${style}`, ...getColumnIds(model) }
        : { type: `set-item-${style}`, id };
    controller.dispatch({ ...action, [name]: value } as StyleAction);
  }

  protected renderSection({ heading, toggle, content }: SectionFace) {
    return (
      <div class="lmr-menu-section">
        <div class="lmr-title">
          {this.say(heading)}
          {toggle}
        </div>
        <If predicate={this.props.isOpen}>{content}</If>
      </div>
    );
  }

  /** The section is open exactly while its switch is on. */
  protected renderToggle(label: string, onChange: () => void) {
    return (
      <ToggleView toggled={this.props.isOpen} ariaLabel={this.say(label)} onChange={onChange} />
    );
  }

  protected renderColorPicker(hideCustomColors?: () => boolean) {
    return (
      <If predicate={this.props.isFirstOpenSection}>
        {() => (
          <ColorPicker
            controller={this.props.controller}
            model={this.props.model}
            selectedColor={() => getDisplayColor(this.model)}
            onColorSelected={(color) => this.setStyle('color', color)}
            onCustomColorSelected={(latex) => this.setStyle('colorLatex', latex)}
            hideCustomColors={hideCustomColors}
          />
        )}
      </If>
    );
  }

  protected renderField(field: ValueField) {
    const { model } = this;
    const id = model.type === 'header' ? model.table.id : model.id;
    return (
      <div class="lmr-menu-field">
        <Tooltip
          tooltip={this.say(field.tooltip)}
          class="lmr-menu-field-tip"
          gravity={field.tooltipGravity ?? 'ne'}
          targetClickBehavior="stick"
        >
          <i class={field.icon} aria-hidden="true" />
        </Tooltip>
        <MathInput
          controller={this.props.controller}
          location={{ type: 'expression-menu', id, location: field.key }}
          latex={field.latex}
          onLatexChanged={field.onChange}
          label={this.say(field.label)}
          hasError={() => !field.isValid()}
          placeholder={field.placeholder}
          selectOnFocus={true}
          dataLabel={field.dataLabel}
        />
      </div>
    );
  }
}

/** How actions name a column. */
export function getColumnIds({ id, table }: TableColumnModel) {
  return { tableId: table.id, columnId: id };
}
