/** The saved record of a note. */
import { stripDefaults as strip } from '#core/lib/default-spec';
import { readSaved } from '#core/lib/read-saved';

export interface TextProps {
  folderId: string;
  text: string;
  secret: boolean;
}
export interface FullTextState extends TextProps {
  type: 'text';
  id: string;
}
export interface TextState extends Partial<TextProps> {
  type: 'text';
  id: string;
}

export const DEFAULTS: TextProps = { folderId: '', text: '', secret: false };

export function inflateDefaults(state: TextState): FullTextState {
  return { ...state, ...readSaved(state, DEFAULTS) };
}

export function stripDefaults(record: FullTextState): TextState {
  return strip(DEFAULTS, record) as TextState;
}
