/**
 * Views that a calculator may lack. Where one is absent, nothing on the screen stands for it and no
 * room is kept.
 */
import type { Class, ViewClass } from '#lmrview';
import type GraphingController from '#main/controller';

type ControllerView = ViewClass<Class<{ controller: () => GraphingController }>>;

export const optionalViews: {
  /** The button with the wrench and what it opens. */
  GraphSettingsView?: ControllerView;
} = {};
