/** Seconds, loudness in LUFS of the loudest 0.4 s, and how it is played: see `playRecipe`. The level's music lies at -30. */
export type Effect = readonly [seconds: number, loudness: number, recipe: string];

/** One note for each joined letter: the five-note scale, twice. */
const LETTERS = ['c5', 'd5', 'e5', 'g5', 'a5', 'c6', 'd6', 'e6', 'g6', 'a6'];
/** Coins that follow each other climb the same scale. */
const COINS = ['g6', 'a6', 'c7', 'd7', 'e7'];

/**
 * Turns a list of notes into numbered entries to spread into `effects`. The number is the note's
 * place in the list, counted from 0, so ten letters give `nota_0` to `nota_9` and five coins
 * `coin_0` to `coin_4`. For example, `g5` stands at index 3 of LETTERS and becomes `nota_3` with
 * the recipe `marimba g5`. Putting a note in the middle of a list therefore shifts the sound of
 * each later name, while adding one at the end leaves the existing names as they were. A note
 * listed twice would still get two entries, because the key comes from the index and not from the
 * pitch.
 */
const number = (name: string, notes: readonly string[], make: (note: string) => Effect) =>
  Object.fromEntries(notes.map((note, i) => [`${name}_${i}`, make(note)]));

/**
 * The loudness is a target: `render` measures what the recipe gives, then scales it. Measured at
 * -30 with -24 wanted, a sound gains 6 dB, about double, unless its peak would pass -2 dBFS; then
 * it stays quieter. A sound shorter than 0.4 s is still averaged over 0.4 s, so a steady 0.05 s
 * counts about 9 dB lower than the same tone held throughout, and gets more gain. Keep names
 * distinct from those in `music`: `index.ts` spreads that later, so its entry would win. Here,
 * too, a name written below replaces a numbered one.
 */
export const effects: Record<string, Effect> = {
  ...number('nota', LETTERS, (note) => [0.6, -24, `marimba ${note}`]),
  ...number('coin', COINS, (note) => [0.8, -26, `bell ${note}*.8 + shell ${note}*.15`]),
  board_show: [
    0.6,
    -25,
    'knock 700*.5 _40 760*.6 _40 680*.7 _40 800*.8 _40 740*.8 _40 860*.7 _40 780*.6 _40 900*.5',
  ],
  board_letter: [0.22, -29, 'knock 620 + drop 800>1300:.08*.25'],
  board_letters: [1.0, -19, 'marimba c5 _35 e5*.9 _35 g5*.9 _35 a5*.8 _35 c6'],
  word_extra: [0.7, -20, 'marimba g5 _80 c6 + shell _80 3136*.25 _60 3520*.2'],
  word_known: [0.25, -24, 'marimba g4:.11 + knock 390*.3'],
  word_wrong: [0.4, -25, 'knock 466*.9 _140 370'],
  word_last: [0.9, -27, 'marimba c5*.6 _110 e5*.6 _110 g5*.6'],
  board_shuffle: [
    0.8,
    -25,
    'shaker 4200*.6 _80 4600*.7 _80 5000*.8 _80 5400*.9 _80 5800 _80 6200*.7 + knock _40 520*.3 _160 600*.3 _160 690*.3 _130 780*.4',
  ],
  hint_letter: [
    1.2,
    -22,
    'shell 2349 _45 3136*.8 _60 2637*.9 _40 3520*.7 _70 2093*.8 _55 4186*.5 _80 2637*.5 _110 3136*.35 + bell _60 g6*.4',
  ],
  wheel_hide: [0.45, -26, 'leaves 3200>1300:.3*.8 + marimba a4*.4 _60 g4*.4 _60 e4*.4'],
  cookie: [0.6, -22, 'crunch 2600*1.4 + bell _130 3136*.35 + knock _130 900*.3'],
  booster: [0.35, -25, 'drop 500>1100:.13 _70 700>1300:.09*.5'],

  button: [0.16, -26, 'knock 540'],
  button_light: [0.12, -27, 'knock 760*.7'],
  button_back: [0.16, -27, 'knock 390'],
  button_play: [0.6, -22, 'marimba c5*.6 _70 g5*.7'],
  open_window_effect: [0.32, -26, 'leaves 1700>4200:.3'],
  close_window_effect: [0.26, -28, 'leaves 3600>1500:.24'],
  page_next: [0.55, -26, 'leaves 1500>3800:.5 + knock _380 600*.3'],
  message: [0.55, -24, 'marimba e5*.7 _90 a5*.7'],
  task_done: [0.85, -20, 'marimba c5 _80 g5 _80 c6 + bell _160 c7*.2'],
  table_swap: [0.22, -26, 'knock 430*.8 _60 560'],
  finger_tap: [0.14, -28, 'drop 620>1000:.09'],
  finger_double_tap: [0.28, -28, 'drop 620>1000:.09 _140 700>1120:.09'],
  finger_swipe: [0.35, -28, 'splash 1400>2600:.3'],
  select: [0.3, -24, 'knock 700 + marimba g5:.2*.4'],

  coins_land: [0.45, -25, 'bell e7*.5 _60 g7*.35'],
  shop_buy_effect: [0.6, -21, 'knock 520*.8 + bell _50 g6*.6 _70 c7*.7'],
  collect: [0.3, -28, 'drop 560>1250:.1 + shell _70 2637*.4'],
  experience: [0.55, -25, 'marimba e6*.7 _50 g6*.7 + shell _50 3136*.25'],
  reward_window_effect: [
    1.2,
    -20,
    'ukulele g4 _22 c5 _22 e5 _22 g5 + marimba _110 c6*.8 + bell _200 g6*.25 _90 c7*.25',
  ],
  prize_ready: [0.8, -22, 'marimba g5*.8 _70 a5*.8 _70 c6 + shell _180 3136*.3'],
  confetti: [
    0.8,
    -23,
    'knock 420*1.1 + leaves _20 2600>5200:.55*.7 + shell _80 3520*.12 _90 4186*.1 _120 3136*.1',
  ],
  chest_open: [
    1.1,
    -20,
    'knock 350 _70 470*.8 + bell _150 c7*.35 _60 e7*.35 _60 g7*.3 + marimba _150 c5 _60 e5 _60 g5',
  ],
  chest_close: [0.3, -24, 'knock 560*.7 _60 400'],

  congratulate_sfx: [0.85, -19, 'ukulele c5 _16 e5 _16 g5 _190 a4 _16 c5 _16 e5 _16 g5'],
  victory_hard: [1.0, -20, 'knock 330 _110 392 _110 494 + marimba _330 a4 _25 c5 _25 e5 _25 a5'],
  victory_bonus: [1.1, -20, 'marimba c5 _60 d5 _60 e5 _60 g5 _60 a5 _60 c6 + bell _300 c7*.3 _80 e7*.25'],
  lose_effect: [1.2, -23, 'ukulele a4*.8 _190 g4*.8 _190 e4 + marimba _390 c4*.6'],
  levelstartwindow_open_bonus_effect: [
    1.1,
    -21,
    'marimba c5 _90 e5 _90 g5 _90 e5 _90 c6 + shell _360 3136*.3 _70 3520*.25',
  ],
  levelstartwindow_open_hard_effect: [
    1.2,
    -21,
    'knock 392 _180 392*.8 _180 494 + marimba _360 a3*.4 _20 e4*.7 _20 a4 _20 e5*.9',
  ],
  finish_episode_effect: [
    1.45,
    -18,
    'ukulele g4 _18 c5 _18 e5 _200 a4 _18 c5 _18 f5 _200 g4 _18 c5 _18 e5 _18 g5 + marimba _510 c6 _70 g5 _70 c6 + bell _650 c7*.25',
  ],
  finisher_effect: [
    1.7,
    -18,
    'ukulele c5 _18 e5 _18 g5 _190 a4 _18 c5 _18 f5 _190 c5 _16 e5 _16 g5 _16 c6 + marimba _480 g5 _70 c6 _70 e6 + bell _700 c7*.25 _80 g7*.2',
  ],

  net_throw: [0.45, -24, 'leaves 1200>2600:.18 + splash _150 2400>800:.28'],
  bird_peck: [0.25, -25, 'knock 1050*.8 _75 980'],
  water_lily: [0.4, -26, 'drop 520>900:.16 _110 700>1250:.13*.7 + splash 1500>900:.2*.2'],
  treasure_found: [0.8, -21, 'drop 520>1100:.11 + marimba _60 e5 _70 a5 + bell _130 e7*.25'],
  treasure_step: [0.5, -24, 'marimba d5*.7 _70 e5*.7 _70 g5*.7'],
  lock_open: [0.4, -23, 'knock 1250*.7 _70 820 + shell _80 2349*.4'],
  treasure_burst: [0.8, -20, 'knock 300*1.2 + splash 2800>500:.55 + bell _120 c7*.2 _70 g7*.15'],
  butterfly_fly: [
    0.5,
    -28,
    'leaves 2600:.06 _75 2900:.06 _75 2700:.06 _75 3000:.06 _75 2800:.06*.7 _75 3100:.06*.5',
  ],
  piggy_load: [0.4, -23, 'shell 2093*.8 _60 2349*.8 _60 2637 + knock 420*.6 _120 380*.6'],
  piggy_jump: [0.3, -27, 'knock 370 + shell _30 2093*.3 _50 2349*.25'],
  starter_pack_effect: [0.9, -22, 'knock 392*.8 + marimba _60 c5 _70 e5 _70 g5 + bell _220 c7*.25 _70 e7*.2'],
  chain_sale_window_effect: [
    0.8,
    -23,
    'drop 520>900:.14 _140 620>1050:.14 _140 700>1250:.14 + marimba _300 g5*.7',
  ],
  chain_sale_open_effect: [0.7, -22, 'drop 520>1100:.11 + marimba _60 g5 _70 c6 + shell _150 3136*.3'],
  parcel_click: [0.25, -26, 'knock 470*.8 + leaves 2600:.06'],
  parcel_open: [
    0.9,
    -21,
    'knock 520*.5 + leaves 2600>5000:.25 + marimba _250 e5 _60 g5 _60 c6 + bell _380 e7*.25',
  ],
  bonussale_showup_effect: [1.0, -22, 'bell g6*.3 _110 g6*.25 + ukulele _200 c5 _18 e5 _18 g5 _18 c6'],
  sticker_pack: [0.45, -24, 'crunch 3600:.2 + leaves _60 2600>5000:.3*.7'],
  sticker_joker: [
    1.2,
    -21,
    'marimba a4 _55 c5 _55 e5 _55 a5 _55 c6 _55 e6 + shell _330 3136*.3 _80 4186*.25 _80 3520*.2',
  ],
  flying_visitor: [0.6, -27, 'leaves 900>1500:.18 _230 900>1500:.18 + marimba _60 e6:.1*.2 _70 d6:.1*.2'],

  // For developers, whose machines don't vibrate.
  haptic_tick: [0.05, -34, 'knock 900*.5'],
};
