/** Features of the engine that a calculator can switch off: one record a thread, written by the context. */
export const workerconfig = {
  pointsOfInterest: true,
  plotSingleVariableImplicitEquations: true,
  plotImplicits: true,
  plotInequalities: true,
  sliders: true,
};
export type WorkerConfig = typeof workerconfig;
