/** The saved record of a note. */
import type { TextPlace } from '../translation/common';
import { plainRecord } from './plain-record';

export const { DEFAULTS, inflateDefaults, stripDefaults } = plainRecord('text', {
  folderId: '',
  text: '',
  secret: false,
});
export const texts: TextPlace[] = [['text', 'string', 'expression-list-note-text']];
