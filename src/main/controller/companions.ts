/**
 * Abilities that a calculator may lack. The controller calls them where they are present; where one
 * is absent, its queries say so and nothing on the screen offers it.
 */
import type { Grapher } from '#graphing/grapher';

interface Companions {
  /** Gives the data address of a picture of the graph paper; its size is in pixels. */
  screenshot?(grapher: Grapher, size: { width: number; height: number }): string;
}

export const companions: Companions = {};
