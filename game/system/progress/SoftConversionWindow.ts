import type { Currencies } from '../../player/versions/softToHard';
import { createWindow } from '../../scenes/windows/createWindow';

/** Tells how a migration has merged the two currencies; it is opened with the amounts before. */
export const SoftConversionWindow = createWindow<[before?: Currencies]>(
  'soft_conversion_window',
  'soft_conversion_window_prefab_json',
);
