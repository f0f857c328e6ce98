/** The one focused control of a calculator, as a record that is replaced and never changed. */

export interface TableCell {
  /** Row 0 is the header. */
  row: number;
  column: number;
}

export type NumericMenuField =
  | 'opacity'
  | 'linewidth'
  | 'lineopacity'
  | 'pointopacity'
  | 'pointsize'
  | 'labelsize'
  | 'labelangle';

export type SettingsField =
  'icon' | 'projector-mode' | 'degree-mode' | 'xmin' | 'xmax' | 'xstep' | 'ymin' | 'ymax' | 'ystep';

/** Controls that name no item. Focusing them leaves the selection alone. */
type GeneralLocation =
  | { type: 'settings'; location: SettingsField }
  | {
      type:
        | 'add-item-btn'
        | 'add-expression-btn'
        | 'add-table-btn'
        | 'add-folder-btn'
        | 'add-simulation-btn'
        | 'add-image-btn'
        | 'edit-list-toggle'
        | 'hide-expression-list-btn'
        | 'show-expression-list-btn'
        | 'search-expressions';
    };

/** Controls of one item. */
type ItemLocation =
  | {
      type:
        | 'editable-label'
        | 'expression'
        | 'readonly-expression'
        | 'braille-output'
        | 'expression-icon'
        | 'slider-thumb'
        | 'slider-icon'
        | 'slider-animation-properties-icon'
        | 'text'
        | 'folder'
        | 'simulation-icon'
        | 'simulation-step-icon'
        | 'table-container'
        | 'image-icon'
        | 'change-image-btn';
      id: string;
    }
  | {
      type: 'expression-menu';
      id: string;
      location: 'start' | 'end' | 'anywhere' | NumericMenuField;
    }
  | { type: 'domain-limit' | 'cdf-limit'; id: string; location: 'min' | 'max' }
  | { type: 'slider-limit'; id: string; location: 'min' | 'max' | 'step' }
  | { type: 'distribution-param'; id: string; location: string }
  | { type: 'visualization-prop'; id: string; location: 'axisOffset' | 'breadth' }
  | {
      type: 'clickableinfo-rule';
      id: string;
      location: { ruleId: string; prop: 'assignment' | 'expression' };
    }
  | { type: 'simulation'; id: string; location: 'fps' }
  | { type: 'table'; id: string; location: TableCell }
  | { type: 'table-icon'; id: string; columnId: string }
  | {
      type: 'image';
      id: string;
      location: 'name' | 'center' | 'width' | 'angle' | 'height' | 'opacity';
    };

export type FocusLocation = GeneralLocation | ItemLocation;
export type FocusLocationType = FocusLocation['type'];

/** Which place of an item takes the focus; it matters for tables only. */
export type FocusPlace = 'start' | 'end' | 'container' | ({ location: 'cell' } & TableCell);
