import { bundles } from '../bundles/catalogue';
import type { VirtualJson } from '../bundles/VirtualJson';
import './WordGameSceneComponent';

/** The scene of a level. */
export const GameScene = bundles.main?.jsons.wordgamescene_prefab_json as VirtualJson;
