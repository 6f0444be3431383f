/** Stands in for the clients of the multiplayer server. */
export class Multiplayer {
  /** Answers the code of two letters; without a server there is none. */
  getCountry(callback: (isSucceeded: boolean, code?: string) => void): void {
    callback(false);
  }
}
