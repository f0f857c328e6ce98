/** The saved record of a note. */
import type { TextPlace } from '../translation/common';
import { savedRecord } from './saved-record';

/**
 * No parts are named because the fields are simple values; an empty note is saved as type and id
 * alone.
 */
export const { DEFAULTS, inflateDefaults, stripDefaults } = savedRecord('text', {
  folderId: '',
  text: '',
  secret: false,
});
export type TextState = Parameters<typeof inflateDefaults>[0];

export const texts: TextPlace[] = [['text', 'string', 'expression-list-note-text']];
