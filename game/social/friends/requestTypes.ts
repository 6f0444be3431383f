import { isMergeGame } from '../../core/gameType';
import { vandrel } from '../../vandrel';

declare module '../../vandrel' {
  interface Optionals {
    /** Of games whose levels earn stars for a chest. */
    starChest?: { addStars(amount: number): void };
    /** Of games in which things are merged. */
    units?: { give(amount: number, source: string): void };
  }
}

/** The server's numbers, shared by all games of the maker. */
export const REQUEST_TYPE_IDS = {
  TYPE_ASK_LIVE: 0,
  TYPE_SENT_LIVE: 1,
  TYPE_ASK_STAR: 2,
  TYPE_SENT_STAR: 3,
  TYPE_ASK_HELP_LIVE: 4,
  TYPE_SENT_HELP_LIVE: 5,
  TYPE_ASK_HELP_STAR: 6,
  TYPE_SENT_HELP_STAR: 7,
  TYPE_ASK_HELP_COINS: 9,
  TYPE_SENT_HELP_COINS: 10,
  TYPE_ASK_COINS: 12,
  TYPE_SENT_COINS: 13,
  TYPE_STUCK_HELP_COINS: 14,
  TYPE_SENT_UNIT: 15,
} as const;

export const HELP_COINS_AMOUNT = 10;
export const STUCK_COINS_AMOUNT = 50;

export type GiftKind = 'hard' | 'lives' | 'stars' | 'unit';

export interface Gift {
  kind: GiftKind;
  amount: number;
}

/** A friend either asks, and is sent a reply, or gives something. */
export type RequestType = {
  /** Frame of the bundle `request_center`. */
  icon?: string;
  /** Key of the text. */
  text?: string;
  /** Name of the social network's dialog that comes before the answer. */
  socialRequest?: string;
} & ({ replyType: number; gift?: never } | { gift: Gift; replyType?: never });

const IDS = REQUEST_TYPE_IDS;
const LIFE = 'send_life_icon';
const STAR = 'send_star_icon';
const COINS = 'send_coins_icon';

const asksForHelp = (icon: string, replyType: number): RequestType => ({
  icon,
  text: 'AskHelpRequest',
  socialRequest: 'sentHelpRequest',
  replyType,
});
const helps = (icon: string, gift: Gift): RequestType => ({
  icon,
  text: 'SentHelpRequest',
  socialRequest: 'thanksForHelpRequest',
  gift,
});

export const REQUEST_TYPES: Readonly<Record<number, RequestType>> = {
  [IDS.TYPE_ASK_LIVE]: {
    icon: LIFE,
    text: 'AskLiveRequest',
    socialRequest: 'sendLiveRequest',
    replyType: IDS.TYPE_SENT_LIVE,
  },
  [IDS.TYPE_SENT_LIVE]: {
    icon: LIFE,
    text: 'SendLiveRequest',
    socialRequest: 'thanksForLiveRequest',
    gift: { kind: 'lives', amount: 1 },
  },
  [IDS.TYPE_ASK_STAR]: {
    icon: STAR,
    text: 'AskStarRequest',
    socialRequest: 'sendStarRequest',
    replyType: IDS.TYPE_SENT_STAR,
  },
  [IDS.TYPE_SENT_STAR]: {
    icon: STAR,
    text: 'SendStarRequest',
    socialRequest: 'thanksForStarRequest',
    gift: { kind: 'stars', amount: 1 },
  },
  [IDS.TYPE_ASK_HELP_LIVE]: asksForHelp(LIFE, IDS.TYPE_SENT_HELP_LIVE),
  [IDS.TYPE_SENT_HELP_LIVE]: helps(LIFE, { kind: 'lives', amount: 1 }),
  [IDS.TYPE_ASK_HELP_STAR]: asksForHelp(STAR, IDS.TYPE_SENT_HELP_STAR),
  [IDS.TYPE_SENT_HELP_STAR]: helps(STAR, { kind: 'stars', amount: 1 }),
  [IDS.TYPE_ASK_HELP_COINS]: asksForHelp(COINS, IDS.TYPE_SENT_HELP_COINS),
  [IDS.TYPE_SENT_HELP_COINS]: helps(COINS, { kind: 'hard', amount: HELP_COINS_AMOUNT }),
  [IDS.TYPE_ASK_COINS]: {
    icon: COINS,
    text: 'AskCoinsRequest',
    socialRequest: 'sendCoinsRequest',
    replyType: IDS.TYPE_SENT_COINS,
  },
  [IDS.TYPE_SENT_COINS]: {
    icon: COINS,
    text: 'SendCoinsRequest',
    socialRequest: 'thanksForCoinsRequest',
    gift: { kind: 'hard', amount: HELP_COINS_AMOUNT },
  },
  [IDS.TYPE_STUCK_HELP_COINS]: {
    icon: 'accept_stuck_coins_icon',
    text: 'SendStuckHelpRequest',
    gift: { kind: 'hard', amount: STUCK_COINS_AMOUNT },
  },
  // The friend's portrait says all.
  [IDS.TYPE_SENT_UNIT]: { gift: { kind: 'unit', amount: 1 } },
};

/** Those that this game takes: nobody can be sent what a game does not have. */
export function listAvailableTypes(): number[] {
  if (isMergeGame()) return [IDS.TYPE_SENT_UNIT];
  const types: number[] = [IDS.TYPE_STUCK_HELP_COINS];
  if (vandrel.config.type === 'board') {
    types.push(IDS.TYPE_SENT_COINS, IDS.TYPE_ASK_COINS, IDS.TYPE_SENT_HELP_COINS, IDS.TYPE_ASK_HELP_COINS);
  }
  if (vandrel.lives) {
    types.push(IDS.TYPE_SENT_HELP_LIVE, IDS.TYPE_ASK_HELP_LIVE, IDS.TYPE_SENT_LIVE, IDS.TYPE_ASK_LIVE);
  }
  if (vandrel.starChest) {
    types.push(IDS.TYPE_SENT_HELP_STAR, IDS.TYPE_ASK_HELP_STAR, IDS.TYPE_SENT_STAR, IDS.TYPE_ASK_STAR);
  }
  return types;
}
