import type { Node } from '#engine';
import { createWindow } from '../../scenes/windows/createWindow';
import type { TreasureSearch } from './TreasureSearch';
import type { TreasureSearchMission } from './TreasureSearchMissionLogic';

export const WINDOW_NAME = 'treasuresearchwindow';

/** What the controllers of the bundle put on the window's node, for the tutorial. */
export interface TreasureSearchWindowNode extends Node {
  treasureSearch: TreasureSearch;
  /** A new one after each turn of the screen. */
  treasureSearchView: {
    readonly field: Node;
    readonly miningTool: Node;
    /** By row, then by column. */
    readonly cellViews: readonly (readonly Node[])[];
  };
}

export const TreasureSearchWindow = createWindow<[mission: TreasureSearchMission]>(
  'treasuresearch',
  'treasuresearchwindow_prefab_json',
  { bundles: ['windows'] },
);
