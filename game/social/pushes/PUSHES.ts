/** A kind of message that calls the player back. */
export interface PushKind {
  id: number;
  /** Its key in lower case: it travels with the push and comes back with a tap. */
  code: string;
  /** Keys of texts, or of lists of variants. */
  title?: string;
  message?: string;
  pushImg?: string;
  /** Its id on the portal that knows only sixteen. */
  msstartId?: number;
}

function kind(
  id: number,
  texts: string,
  more?: Pick<PushKind, 'pushImg' | 'msstartId'>,
): Omit<PushKind, 'code'> {
  return { id, title: `LocalPushes.${texts}.Title`, message: `LocalPushes.${texts}`, ...more };
}

/** The ids are shared by all games of the maker, so most kinds are never planned by this one and have no texts here. */
const KINDS = {
  BONUS_ROUND: kind(2, 'BONUS_ROUND'),
  LIVES: kind(3, 'LIVES', { pushImg: 'lives.jpg' }),
  MINI_GAME: kind(4, 'MINI_GAME'),
  LETS_PLAY_1: kind(5, 'LETS_PLAY'),
  FREE_CHEST: kind(6, 'FREE_CHEST'),
  ENERGY_LOTTERY: kind(7, 'LIVES_LOTTERY'),
  FRUIT_RIPE: kind(8, 'FRUIT_RIPE'),
  CASTLE_PRIZE: kind(9, 'CASTLE_PRIZE'),
  ORDER_READY: kind(10, 'ORDER_READY', { pushImg: 'order_ready.jpg' }),
  TREE_CHOPPED: kind(11, 'TREE_CHOPPED', { pushImg: 'tree_chopped.jpg' }),
  BUILDING_BUILT: kind(12, 'BUILDING_BUILT', { pushImg: 'building_built.jpg' }),
  MAGIC_PLANT_READY: kind(13, 'MAGIC_PLANT_READY'),
  MINI_GAME_PRIZE: kind(14, 'MINI_GAME_PRIZE'),
  DAILY_TASKS_UNCOMPLETED: kind(15, 'DAILY_TASKS_UNCOMPLETED'),
  PASS_UNCOMPLETED: kind(16, 'PASS_UNCOMPLETED'),
  PUMPKIN_RIPE: kind(17, 'PUMPKIN_RIPE'),
  UNITLOCK_OPEN: kind(18, 'UNITLOCK_OPEN', { pushImg: 'unitlock_open.jpg', msstartId: 0 }),
  EXPEDITION: kind(19, 'EXPEDITION', { pushImg: 'expedition.jpg' }),
  EXPEDITION_TREE_CHOPPED: kind(20, 'EXPEDITION_TREE_CHOPPED', { pushImg: 'tree_chopped.jpg' }),
  LETS_PLAY_2: kind(22, 'LETS_PLAY'),
  LETS_PLAY_3: kind(23, 'LETS_PLAY'),
  LETS_PLAY_4: kind(24, 'LETS_PLAY'),
  LETS_PLAY_5: kind(25, 'LETS_PLAY'),
  WELCOME: kind(26, 'WELCOME', { msstartId: 1 }),
  ENERGY_EXPEDITION: kind(27, 'ENERGY_EXPEDITION', { pushImg: 'expedition.jpg' }),
  EXPEDITION_NEW: kind(28, 'EXPEDITION_NEW', { pushImg: 'expedition.jpg' }),
  EXPEDITION_END: kind(29, 'EXPEDITION_END', { pushImg: 'expedition.jpg' }),
  PIGGY_BANK_FULL: kind(30, 'PIGGY_BANK_FULL'),
  /** Sent by a server to all players; here only so that a tap on it has a code. */
  MASS: { id: 1000 },
};

export const PUSHES = Object.fromEntries(
  Object.entries(KINDS).map(([key, push]) => [key, { ...push, code: key.toLowerCase() }]),
) as Record<keyof typeof KINDS, PushKind>;
