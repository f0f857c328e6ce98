/** What a calculator can switch off in the engine; all is on at first. */
export const allFeatures = {
  pointsOfInterest: true,
  plotSingleVariableImplicitEquations: true,
  plotImplicits: true,
  plotInequalities: true,
  sliders: true,
};
export type WorkerConfig = typeof allFeatures;

/** The features of the calculator at work: one record a thread, written by the contexts. */
export const workerconfig: WorkerConfig = { ...allFeatures };
