/** The server's numbers, shared by all games of the maker. This one has no lives, stars or units. */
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

/** A friend either asks, and is sent a reply, or gives coins. */
export type RequestType = {
  /** Frame of the bundle `request_center`. */
  icon: string;
  /** Key of the text. */
  text: string;
  /** Name of the social network's dialog that comes before the answer. */
  socialRequest?: string;
} & ({ replyType: number; coins?: never } | { coins: number; replyType?: never });

const IDS = REQUEST_TYPE_IDS;
const COINS = 'send_coins_icon';

/** The types that this game takes. */
export const REQUEST_TYPES: Record<number, RequestType> = {
  [IDS.TYPE_ASK_HELP_COINS]: {
    icon: COINS,
    text: 'AskHelpRequest',
    socialRequest: 'sentHelpRequest',
    replyType: IDS.TYPE_SENT_HELP_COINS,
  },
  [IDS.TYPE_SENT_HELP_COINS]: {
    icon: COINS,
    text: 'SentHelpRequest',
    socialRequest: 'thanksForHelpRequest',
    coins: HELP_COINS_AMOUNT,
  },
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
    coins: HELP_COINS_AMOUNT,
  },
  [IDS.TYPE_STUCK_HELP_COINS]: {
    icon: 'accept_stuck_coins_icon',
    text: 'SendStuckHelpRequest',
    coins: STUCK_COINS_AMOUNT,
  },
};
