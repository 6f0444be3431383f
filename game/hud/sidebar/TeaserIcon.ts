/*
 * Describes a mission type that is not open yet as a locked side bar icon, titled with the level
 * that unlocks it.
 */
import { Messages } from '../../bundles/Messages';
import { humanReadableNumber } from '../../core/texts';
import { vandrel } from '../../vandrel';
import { PRIORITY_REDUNDANT, SideBarIcon } from './SideBarIcon';

/** A mission that opens soon: pale, with a lock and its level. */
export class TeaserIcon extends SideBarIcon {
  readonly progressIconJson = vandrel.Missions[this.type]?.sideBarProgressIconJson;

  constructor(readonly type: string | number) {
    super({ animation: vandrel.Missions[type]?.sideBarJson || undefined, priority: PRIORITY_REDUNDANT });
    // Runs after `super`, because `resetState` reads `type`, which is not set before that.
    this.resetState();
  }

  override resetState(): void {
    this.available = vandrel.MissionManager.hasProperLocation(this.type);
    // An unavailable teaser keeps its earlier lock, marks and title.
    if (!this.available) return;
    this.setLocked(true);
    this.setAttention(false);
    this.setFinger(false);
    this.setTitle(Messages.get('IconLocked.TextDefault', { levelNo: this.getLockedTipData() }));
  }

  override getLockedTipData(): number | undefined {
    return getUnlockLevel(this.type);
  }
}

/** Unlock level of a type of mission, as the player counts. */
export function getUnlockLevel(type: string | number): number | undefined {
  const rule = vandrel.Missions[type]?.available;
  // A type without a rule gives undefined. An `actualLevel` of 25 is returned as it is; otherwise
  // `level` is converted, with 0 for a missing one.
  return rule && (rule.actualLevel ?? humanReadableNumber({ floatLevel: rule.level ?? 0 }));
}
