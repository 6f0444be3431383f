/** The player's progress on the server. */

type Callback = () => void;

export class DataVersion {
  onLoad(): void {}
}

export class BackwardCompatibility {
  has(_key: string): boolean {
    return false;
  }
  save(_key: string, _silent?: boolean): void {}
  getInfo(_key: string): undefined {}
}

export class UserDelete {
  checkDeletion(callback: Callback): void {
    callback();
  }
}
