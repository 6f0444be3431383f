/** What runs beside the levels. */

import type { Node } from '#engine';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { Availability } from '../../core/config';
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';
import type { SideBarIcon } from '../../hud/sidebar';
import type { CollectIcon } from '../../hud/skins/defaultSkin';
import type { LocationId } from '../../player/locations/LocationConfig';
import type { MissionStatics, RewardedMission } from '../../player/rewards/missionType';
import type { MissionGuide } from '../../system/prompts/GuideWindow';

type Fields = Record<string, unknown>;

export class MissionManager extends EventEmitter<NoEvents> {
  needSaveAfterMigration = false;
  init(): void {}
  hasCompetitions(): boolean {
    return false;
  }
  save(): void {}
  run(): void {}
  clearLocationMissions(_id: string | number): void {}
  findRunningMission(_type: string | number): RewardedMission | undefined {
    return undefined;
  }
  dispatchEvent(_mission: unknown, _event: unknown): boolean {
    return false;
  }
  findByType(_type: number): { isRunning(): boolean; logic: Fields } | undefined {
    return undefined;
  }
  getMissionWithIntent():
    | { logic: { willUseIntent(level: unknown): boolean }; useMissionIntent(done: () => void): void }
    | undefined {
    return undefined;
  }
  getRunningMissions(): { gamePlayed(game: unknown, level: unknown): void }[] {
    return [];
  }
}

export class CompetitionStatistics {
  onGameStop(_game: unknown): void {}
}

export class NewVersionChecker {
  check(): void {}
  processVersionChange(): void {}
}

export interface MissionsToCome {
  Mission?: MissionStatics;
  Missions?: Record<
    string | number,
    | {
        collectIcon?: CollectIcon;
        sideBarJson?: VirtualJson | false;
        available?: Availability;
        guideWindow?: MissionGuide;
      }
    | undefined
  >;
  MissionIcon?: new (mission: object) => SideBarIcon;
  MissionManager?: { hasProperLocation(type: string | number): boolean };
  MissionCollectDelta?: { showOver(missionType: number, amount: number, node: Node): void };
  ReplaceOldMissionWindow?: new (id: LocationId) => Node;
}
