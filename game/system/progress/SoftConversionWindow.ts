import { registerPlacement, TRIGGERS } from '../../core/placements';
import type { Currencies } from '../../player/versions/softToHard';
import { createWindow } from '../../scenes/windows/createWindow';
import { vandrel } from '../../vandrel';

/** Tells how a migration has merged the two currencies; it is opened with the amounts before. */
export const SoftConversionWindow = createWindow<[before?: Currencies]>(
  'soft_conversion_window',
  'soft_conversion_window_prefab_json',
);

registerPlacement('softConversionAlert', {
  type: TRIGGERS.FREE_FOCUS,
  priority: 1000,
  filter: () => vandrel.dataVersion.hardConversionData,
  action: () =>
    vandrel.focusManager.showWindow({ focus: 'softConversionAlert' }, () => {
      const before = vandrel.dataVersion.hardConversionData;
      vandrel.dataVersion.hardConversionData = undefined;
      return new SoftConversionWindow(before);
    }),
});
