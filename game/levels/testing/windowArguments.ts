import { Level } from '#game';
import type { WindowArguments } from '../../scenes/testing/windowTable';

export const WINDOW_ARGUMENTS: WindowArguments = {
  LevelStartWindow: () => [new Level(0, 14).getStartWindowOptions()],
  RewardWindow: () => [{ hard: 120, boosters: { cheap: 2, expensive: 1 } }, { event: 'other' }],
  VictoryWindow: 'it shows what the level has paid, and leaves that on the screen',
  LoseWindow: 'it ends a level',
  ShowOutcomeWindow: 'it is the step that opens one of those two',
};
