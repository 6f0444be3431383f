import type { Node } from '#engine';
import { createWindow } from '../../scenes/windows/createWindow';
import type { KingsCupMission } from './KingsCupLogic';

/** The table of the week, while it runs and at its end. */
export const KingsCupWindow: new (mission: KingsCupMission) => Node = createWindow<[KingsCupMission]>(
  'kingscup_window',
  'kingscup_window_prefab_json',
  { bundles: ['kingscup_table', 'kingscup_table_row', 'table'] },
);
