import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { addEntry } from '../../core/addEntry';
import { EventEmitter } from '../../core/EventEmitter';
import { shape } from '../../core/shapes';
import { LEVELS_PER_EPISODE } from '../../core/texts';
import type { GameBase } from '../../levels/game/GameBase';
import { OUTCOMES } from '../../levels/outcome/outcomes';
import { WideMode } from '../../media/WideMode';
import {
  LOCATION_CLASSES,
  type LocationConfig,
  type LocationId,
} from '../../player/locations/LocationConfig';
import type { Slot } from '../../player/store/UniversalSlot';
import { levels, vandrel } from '../../vandrel';
import { moveNextStage } from './moveNextStage';

/**
 * The map: a page for each episode, and one more after the last. It knows the page and the levels won on it. Raises
 * "updateProgress".
 */
export class HoseLocation extends EventEmitter<{ updateProgress: [] }> {
  static readonly LEVELS_PER_LOCATION = LEVELS_PER_EPISODE;

  readonly locationId: LocationId;
  /** The current page, which is also the number of finished episodes. */
  stage: number;
  /** Levels won on it. A full page waits for the map to move on. */
  progress: number;

  constructor(
    readonly locationConfig: LocationConfig,
    readonly slot: Slot,
  ) {
    super();
    this.locationId = locationConfig.locationId;
    this.stage = slot.read('stage', shape.countOrDigits(0));
    this.progress = slot.read('progress', shape.countOrDigits(0));
    if (locationConfig.isMain) this.followUser();
  }

  static GetMainScene(): VirtualJson {
    return bundles.main!.jsons.hosescene_prefab_json!;
  }

  /** Victories move the map and the player on together, so a gap left by a lost record would stay for good. */
  private followUser(): void {
    const { episode, level } = vandrel.user.currentPhysicalLevel;
    const waitsToTurn = this.isCompleted() && this.stage === episode - 1;
    if (waitsToTurn || (this.stage === episode && this.progress === level)) return;
    this.stage = episode;
    this.progress = level;
    this.slot.save('stage', episode);
    this.slot.save('progress', level);
  }

  getStage(): number {
    return this.stage;
  }
  getProgress(): number {
    return this.progress;
  }

  setStage(stage: number): void {
    this.stage = stage;
    this.slot.save('stage', stage);
    vandrel.user.incProgressCompare();
  }

  /** Silent: "updateProgress" comes later, when the player sees it. */
  setProgress(progress: number, silent?: boolean): void {
    this.progress = progress;
    this.slot.save('progress', progress);
    vandrel.user.incProgressCompare();
    if (!silent) this.onUpdateProgress();
  }

  /** Levels are given. The player goes with the map, which would else come back to them at the next start. */
  changeProgress(change: number, silent?: boolean): void {
    const { playButton } = vandrel;
    const room = this.canMoveNext() ? HoseLocation.LEVELS_PER_LOCATION - this.progress : 0;
    this.setProgress(this.progress + change, silent);
    // It holds a won level back until its rewards have flown.
    playButton?.disableIncLevel();
    for (let left = Math.min(change, room); left > 0; left--) levels.user.incPhysicalLevel();
    playButton?.enableIncLevel();
    playButton?.update();
  }

  onUpdateProgress(): void {
    this.trigger('updateProgress');
  }

  /** Every language has its own. */
  getTotalStages(): number {
    return levels.user.getEpisodesAmount();
  }

  /** All levels of the page are won. */
  isCompleted(): boolean {
    return this.progress >= HoseLocation.LEVELS_PER_LOCATION;
  }
  canMoveNext(): boolean {
    return this.stage < this.getTotalStages();
  }
  /** No episode is left. */
  isLocationCompleted(): boolean {
    return !this.canMoveNext();
  }

  gamePlayed({ outcome }: GameBase): void {
    if (outcome !== OUTCOMES.VICTORY) return;
    if (this.canMoveNext()) this.setProgress(this.progress + 1);
    levels.user.incPhysicalLevel();
  }

  /** Levels won on the next page: a window may have led there before the map could leave a full one. */
  countWonAhead(): number {
    const { episode, level } = vandrel.user.currentPhysicalLevel;
    return Math.max(0, (episode - this.stage - 1) * HoseLocation.LEVELS_PER_LOCATION + level);
  }

  moveNextStage(): void {
    moveNextStage(this);
  }

  getBackgroundBundle(): string | undefined {
    const [vertical, horizontal] = ['main_background_vertical', 'main_background_horizontal'];
    if (!bundles[vertical!] || !bundles[horizontal!]) return undefined;
    return vandrel.resolution.mode === WideMode.VERTICAL ? vertical : horizontal;
  }
}

/** The one that the player sees. */
export const findLocation = () => vandrel.meta.getSelectedLocation<HoseLocation>()!;

addEntry(LOCATION_CLASSES, 'hose', HoseLocation);
