/*
 * Creates the last-chance window from a shared factory; the theme function reads the bundle
 * catalogue only when it is called.
 */
import { bundles } from '../../bundles/catalogue';
import { MissionLastChanceWindow } from './MissionLastChanceWindow';

export const TreasureSearchLastChanceWindow = MissionLastChanceWindow.create(
  'treasuresearch',
  'treasuresearchlastchancewindow_prefab_json',
  {
    theme: () => bundles.treasuresearch!.jsons.treasuresearchlastchancewindow_theme_json,
    bundles: ['windows'],
  },
);
