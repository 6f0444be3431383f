/** Stands in for what will tell early who is going to pay. */
export class PredictionManager {
  disable(): void {}
}
