/** Where a label sits beside its point: vertical placement first; "auto" is left to the label placer. */
export const LabelOrientation = {
  DEFAULT: 'default',
  CENTER: 'center',
  CENTER_AUTO: 'center_auto',
  AUTO_CENTER: 'auto_center',
  ABOVE: 'above',
  ABOVE_LEFT: 'above_left',
  ABOVE_RIGHT: 'above_right',
  ABOVE_AUTO: 'above_auto',
  BELOW: 'below',
  BELOW_LEFT: 'below_left',
  BELOW_RIGHT: 'below_right',
  BELOW_AUTO: 'below_auto',
  LEFT: 'left',
  AUTO_LEFT: 'auto_left',
  RIGHT: 'right',
  AUTO_RIGHT: 'auto_right',
} as const;
export type LabelOrientation = (typeof LabelOrientation)[keyof typeof LabelOrientation];
