import { bundles } from '../../bundles/catalogue';
import type { Mission } from '../../missions';
import { createWindow, type PrefabWindowOptions } from '../../scenes/windows/createWindow';

type Args = [mission: Mission];

/** Asks whether to spend what is left of a minigame's currency after its time. Yes sets the window's `stay`. */
export const MissionLastChanceWindow = {
  create(bundle: string, prefab: string, options: PrefabWindowOptions<Args> = {}) {
    const { bundles: more = [] } = options;
    return createWindow<Args>(bundle, prefab, {
      theme: () => bundles.mission_last_chance!.jsons.missionlastchancewindow_theme_json,
      // The controller takes the key: it means "stay".
      closeByHardwareBackButton: false,
      ...options,
      bundles: (mission) => ['mission_last_chance', ...(typeof more === 'function' ? more(mission) : more)],
    });
  },
};
