import type { Bundle } from './Bundle';
import type { LoadErrors } from './FileLoads';

/** One thing that is loaded or being loaded, with the number of those who need it. */
export interface Handle {
  loaded: boolean;
  counter: number;
  owners: object[];
  /** The running load; what an earlier one still answers is ignored. */
  load?: object;
  /** The addresses of a bundle's files: who frees a file asks for them of every bundle. */
  files: ReadonlySet<string>;
  onSuccesses: ((bundle: Bundle) => void)[];
  onFailures: ((errors?: LoadErrors) => void)[];
}

export const createHandle = (files: Iterable<string> = []): Handle => ({
  files: new Set(files),
  loaded: false,
  counter: 0,
  owners: [],
  onSuccesses: [],
  onFailures: [],
});
