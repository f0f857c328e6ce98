/** The saved record of a folder. Its members follow it in the list and carry its id. */
import type { TextPlace } from '../translation/common';
import { savedRecord } from './saved-record';

export const { DEFAULTS, inflateDefaults, stripDefaults } = savedRecord('folder', {
  title: '',
  /** Hides the graphs of the members. */
  hidden: false,
  /** Folds the members away in the list. */
  collapsed: false,
  secret: false,
});
export type FolderState = Parameters<typeof inflateDefaults>[0];

export const texts: TextPlace[] = [['title', 'string', 'expression-list-folder-title']];
