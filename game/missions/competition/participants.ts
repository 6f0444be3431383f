import { shape } from '../../core/shapes';
import type { AvatarImage } from '../../ui/widgets/Avatar';
import { BOT_ID, type BotId } from './Bots';

/** The player or a bot in a race. */
export interface Participant {
  id: BotId;
  name?: string;
  /** Only an address is stored. */
  avatar?: AvatarImage;
  /** Points. */
  amount: number;
  player?: boolean;
  /** When the points last changed. */
  event?: number;
  fake?: boolean;
  /** For `CompetitionAlgorithm`: how eager the bot is, and from when (`s`) until when (`f`) it rests. */
  force?: number;
  sleep?: { s: number; f: number };
  /** For `PersonalBestBotAlgorithm`: the bot's share of the race's speed. */
  coef?: number;
}

/** What an algorithm keeps over a restart. It is laid over its options. */
export interface AlgorithmData {
  lastProcessed?: number;
  start?: number;
  speed?: number;
  step?: number;
}

export const STORED_RACE = shape.record({
  results: shape.list(
    shape.record({
      id: BOT_ID,
      name: shape.text(),
      avatar: shape.text(),
      amount: shape.amount(0),
      player: shape.flag(),
      event: shape.amount(),
      fake: shape.flag(),
      force: shape.amount(),
      sleep: shape.optional(shape.record({ s: shape.amount(0), f: shape.amount(0) })),
      coef: shape.amount(),
    }),
  ),
  algorithm: shape.record({
    lastProcessed: shape.amount(),
    start: shape.amount(),
    speed: shape.amount(),
    step: shape.amount(),
  }),
});
