/** Stands in for what will tell early who is going to pay. */
export class PredictionManager {
  processPrediction(_windows: readonly object[], _value: number): void {}

  disable(): void {}
}
