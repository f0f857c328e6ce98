/**
 * What the item models ask of the calculator that owns them.
 *
 * The models compute and never start anything by themselves; the controller implements these
 * queries, and the few events that reach a model from outside come back through `dispatch`.
 */
import type { PackedMessage, PackedVars } from '#core/lib/worker-i18n';
import type { GraphSettings } from '#main/graph_settings';
import type { ItemModel } from './abstract-item';
import type { FocusLocation } from './focus';
import type { ListModel } from './list/record';
import type { SimulationModel } from './simulation';

export interface UploadedPicture {
  token: string;
  url: string;
  /** In graph units. */
  width: string;
  height: string;
  name: string;
  /** The image whose picture is replaced; absent for a new image. */
  id?: string;
}

/** The outcome of loading or uploading a picture. */
export type PictureAction =
  | { type: 'image-load-success' | 'image-load-error'; id: string }
  | ({ type: 'image-upload-success' } & UploadedPicture)
  | { type: 'image-upload-error'; token: string; error: unknown };

/** The graph paper, as far as items know it. */
export interface ModelGrapher {
  redrawAllLayers(): void;
}

export interface ModelController {
  dispatch(action: PictureAction): void;
  /** At once when no dispatch runs, else after it. */
  runAfterDispatch(callback: () => void): void;

  getListModel(): ListModel;
  getItemModel(id: string): ItemModel | undefined;
  getSelectedItem(): ItemModel | undefined;
  getFocusLocation(): FocusLocation | undefined;
  isItemBeingDragged(id: string): boolean;
  /** The text that the list is searched for, empty when none. */
  getExpressionSearchStr(): string;
  getPlayingSimulation(): SimulationModel | undefined;
  invalidatePlayingSimulationCache(): void;

  /** An item id that is not in use. */
  generateId(): string;
  getNextColor(): string;
  /** The palette by colour name. */
  getColors(): Record<string, string>;

  canAdministerSecretFolders(): boolean;
  areFoldersEnabled(): boolean;
  areImagesEnabled(): boolean;
  areNotesEnabled(): boolean;
  areSimulationsEnabled(): boolean;
  areDistributionsEnabled(): boolean;
  isDecimalToFractionEnabled(): boolean;
  isDegreeMode(): boolean;
  getGraphSettings(): GraphSettings;
  /** Absent in a calculator without a graph paper. */
  getGrapher(): ModelGrapher | undefined;

  s(messageId: string, variables?: PackedVars): string;
  unpack(message: PackedMessage | string): string;
}
