import { bundles } from '../../bundles/catalogue';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import type { EventEmitter } from '../../core/EventEmitter';
import { type ItemValue, MenuBarItem, type MenuBarItemConfig } from '../../hud/menubar/MenuBarItem';
import { RewardsList } from '../../player/rewards/RewardsList';
import { Environment } from '../../ui/Environment';
import { vandrel } from '../../vandrel';

/** The rank that experience earns. Only game types that have one bring this service. */
export interface GameLevel extends EventEmitter<{ changeLevel: [] }> {
  getLevel(): number;
  getExpThreshold(): number;
}

const TYPES_WITH_LEVEL = ['merge', 'merge2', 'farm'];

/** The player's picture, and where there are ranks also the rank and the way to the next. */
export class AvatarMenuBarItemModel extends MenuBarItem {
  onChangeLevelNo: () => void = EMPTY_FUNCTION;
  onChangeExpProgress: () => void = EMPTY_FUNCTION;

  withLevel(): boolean {
    const { features, type } = vandrel.config;
    return features.includes('game_level') && TYPES_WITH_LEVEL.includes(type);
  }

  override getTargetTypes(): string | string[] | undefined {
    return this.withLevel() ? super.getTargetTypes() : undefined;
  }

  override customInit(): void {
    if (!this.withLevel()) return;
    vandrel.gameLevel!.on('changeLevel', () => this.onChangeLevelNo(), this);
    vandrel.exp.on('changeExp', () => this.onChangeExpProgress(), this);
  }

  override getCurrentValue(): ItemValue & { level?: number } {
    const { gameLevel, exp } = vandrel;
    return { level: gameLevel?.getLevel(), amount: exp.getExp(), total: gameLevel?.getExpThreshold() };
  }

  debugAction(): void {
    const rewards = new RewardsList({ exp: this.getCurrentValue().total });
    rewards.receiveRewards();
    rewards.collectRewardsAnimation();
  }
}

export const AvatarMenuBarItem: MenuBarItemConfig = {
  name: 'AvatarItem',
  modelClass: AvatarMenuBarItemModel,
  prefab: bundles.menubar?.jsons.menubar_avatar_prefab_json,
  availableOnScenes: [Environment.SCENE_MAIN],
  targets: ['exp'],
};
