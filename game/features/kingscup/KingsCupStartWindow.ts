import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { createWindow } from '../../scenes/windows/createWindow';
import type { KingsCupMission } from './KingsCupLogic';

/** Invites the player, who joins by winning a level. */
export const KingsCupStartWindow: new (mission: KingsCupMission) => Node = createWindow<[KingsCupMission]>(
  'kingscup_start_window',
  'kingscup_start_window_prefab_json',
  { theme: () => bundles.kingscup_start_window!.jsons.theme_json, bundles: ['kingscup_table'] },
);
