import { vandrel } from '../../vandrel';
import { findLocation } from './HoseLocation';

/** The map leaves a full page as soon as the player sees it. The placements' room stands below, so it comes at start-up. */
export function registerMapMove(): void {
  const { Placements } = vandrel;
  Placements.ENTRIES.hoseMoveNext = {
    type: Placements.FREE_FOCUS_MAIN,
    priority: 10,
    filter: () => findLocation().isCompleted() && findLocation().canMoveNext(),
    action: () => findLocation().moveNextStage(),
  };
}
