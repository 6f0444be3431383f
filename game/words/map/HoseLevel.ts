import { Level } from '../../levels/model/Level';
import { vandrel } from '../../vandrel';
import { HoseLocation } from './HoseLocation';

type State = typeof Level.TYPE_PASSED | typeof Level.TYPE_CURRENT | typeof Level.TYPE_NOTPASSED;

const STARS = 3;

/** A level button on a page of the map. */
export class HoseLevel {
  readonly level: Level;
  readonly type: State;
  readonly stars: number;

  constructor(
    readonly stage: number,
    readonly progress: number,
  ) {
    this.level = new Level(stage, progress);
    this.type = calcState(stage, progress);
    this.stars = this.type === Level.TYPE_PASSED ? STARS : 0;
  }

  onPressed(): void {
    this.level.onPressed();
  }
  isHard(): boolean {
    return this.level.isHard();
  }
  isBonus(): boolean {
    return this.level.isBonus();
  }
  isTricky(): boolean {
    return this.level.isTricky();
  }
  getHumanReadableNumber(): number {
    return this.level.getHumanReadableNumber();
  }
}

function calcState(stage: number, progress: number): State {
  const location = vandrel.meta.getSelectedLocation<HoseLocation>()!;
  let current = location.stage * HoseLocation.LEVELS_PER_LOCATION + location.progress;
  // A full page that the map has not left yet.
  if (location.isCompleted() && location.canMoveNext()) {
    current = (location.stage + 1) * HoseLocation.LEVELS_PER_LOCATION + location.countWonAhead();
  }
  const own = stage * HoseLocation.LEVELS_PER_LOCATION + progress;
  if (own < current) return Level.TYPE_PASSED;
  return own === current ? Level.TYPE_CURRENT : Level.TYPE_NOTPASSED;
}
