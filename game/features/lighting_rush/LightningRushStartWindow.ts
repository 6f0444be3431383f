import { bundles } from '../../bundles/catalogue';
import { createWindow } from '../../scenes/windows/createWindow';
import type { LightningRush } from './LightningRushLogic';

export const LightningRushStartWindow = createWindow<[mission: LightningRush]>(
  'lighting_rush',
  'lightning_rush_start_window_prefab_json',
  { theme: () => bundles.lighting_rush!.jsons.theme_json },
);
