import { createWindow } from './createWindow';

/** What the pressed notification has told of the error. */
export interface ErrorWindowOptions {
  debugInfo?: string;
}

/** Debug builds: what a reported error says, for the tester to pass on. */
export const ErrorWindow = createWindow<[options?: ErrorWindowOptions]>(
  'error_window',
  'error_window_prefab_json',
);
