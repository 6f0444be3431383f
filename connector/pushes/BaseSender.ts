import { connector } from '../core/connector';
import { CODE_SUCCEED } from '../core/constants';

/** A message that calls the player back. Further fields of its kind are passed on untouched. */
export interface Push {
  /** One for each kind: a push replaces the planned one of the same id. */
  id: number;
  /** The kind's name, which comes back with a tap. */
  code: string;
  title?: string;
  message?: string;
  msstartId?: number;
}

export interface PermissionOptions {
  /** The system may put the question to the player. */
  withRequest?: true;
}

/** One way to have a push shown later. */
export abstract class BaseSender {
  /** `maxTimeout` is how many days it can plan ahead. */
  readonly config = { maxTimeout: 30 };

  /** Whether it has a place for pushes of this kind. */
  accepts(_push: Push): boolean {
    return true;
  }

  /** Whether the push was handed over. */
  abstract send(push: Push, delayMs: number): boolean;

  cancel(_push: Push): void {}

  askPermissions(_options: PermissionOptions, callback: (code: number, isPermitted: boolean) => void): void {
    callback(CODE_SUCCEED, true);
  }

  protected refuse(problem: string): false {
    connector.notifications.trigger('stream:error', problem);
    return false;
  }
}
