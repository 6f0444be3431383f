/** Would tell early who is going to pay. This build predicts nothing. */
export class PredictionManager {
  disable(): void {}
}
