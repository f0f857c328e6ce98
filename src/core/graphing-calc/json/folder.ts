/** The saved record of a folder. Its members follow it in the list and carry its id. */
import { stripDefaults as strip } from '#core/lib/default-spec';
import { readSaved } from '#core/lib/read-saved';

export interface FolderProps {
  title: string;
  /** Hides the graphs of the members. */
  hidden: boolean;
  /** Folds the members away in the list. */
  collapsed: boolean;
  secret: boolean;
}
export interface FullFolderState extends FolderProps {
  type: 'folder';
  id: string;
}
export interface FolderState extends Partial<FolderProps> {
  type: 'folder';
  id: string;
}

export const DEFAULTS: FolderProps = { title: '', hidden: false, collapsed: false, secret: false };

export function inflateDefaults(state: FolderState): FullFolderState {
  return { ...state, ...readSaved(state, DEFAULTS) };
}

export function stripDefaults(record: FullFolderState): FolderState {
  return strip(DEFAULTS, record) as FolderState;
}
