import type { Bundle } from './Bundle';
import type { LoadErrors } from './FileLoads';

/** One thing that is loaded or being loaded, with the number of those who need it. */
export interface Handle {
  loaded: boolean;
  counter: number;
  owners: object[];
  /** The running load; what an earlier one still answers is ignored. */
  load?: object;
  onSuccesses: ((bundle: Bundle) => void)[];
  onFailures: ((errors?: LoadErrors) => void)[];
}

export const createHandle = (): Handle => ({
  loaded: false,
  counter: 0,
  owners: [],
  onSuccesses: [],
  onFailures: [],
});
