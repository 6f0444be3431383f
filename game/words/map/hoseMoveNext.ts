import { registerPlacement, TRIGGERS } from '../../core/placements';
import { findLocation } from './HoseLocation';

/** The map leaves a full page as soon as the player sees it. */
registerPlacement('hoseMoveNext', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  priority: 10,
  filter: () => findLocation().isCompleted() && findLocation().canMoveNext(),
  action: () => findLocation().moveNextStage(),
});
