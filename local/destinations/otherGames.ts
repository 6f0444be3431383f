/*
 * Shows features that other games or platforms use, by changing the running game rather than its
 * sources. Entries may sign the phone in, store records, patch styles, bundles and prototypes in
 * adapt, and open windows or send requests in arrive. The helpers above the table do the patching
 * that several entries share. The patches touch shared objects and nothing here undoes them. Some
 * entries spread one from another file and change its title and looks.
 */
import type { Levels } from '../../game/vandrel';
import type { Destination } from '../Setup';
import { cups } from './cups';
import { lightningRush } from './lightningRush';
import { offers } from './offers';

/** The page's global. */
declare const levels: Levels;

/** The code for them is in no script of the app. */
const choices = { 'configuration.scripts': 'portal' } as const;

/**
 * Names of different lengths and scripts try the layout of the list. The index becomes the id,
 * from friend-0 to friend-13.
 */
const FRIENDS = [
  'Anna',
  'Maximiliane-Sophie',
  'Jürgen',
  'Александра',
  'さくら',
  'Li',
  'Bartholomew',
  'Chloé',
  'Дмитрий',
  'ゆうと',
  'Giovanna',
  'Sam',
  'Wilhelmina',
  'Noor',
];

/** A full collection whose prize was not claimed, and a begun one. */
const BOOK = { collections: [0b1111111110, 0b0010110100], points: 0, jokers: 0 };

/** Whatever the tables of the stickers book let a skin choose, chosen otherwise. */
const STICKERS_SKIN = {
  StickersPackView: { stickersAmount: { x: 0, y: -104 } },
  RewardStickerView: { duplicate: { asJoker: true } },
  StickersBookJokerView: { withBillet: false },
  StickersCollectionIcon: { prizeBar: { width: 0 }, badge: { withText: true } },
  StickersCollectionWindow: {
    jokers: { hideOnComplete: false },
    checkmark: { margin: 10 },
    stamp: undefined,
  },
  StickersComponent: { fg: undefined },
  StickerView: { hideLocked: false },
};

/** Also takes away, which the styles of a skin cannot. */
function override(target: object, source: object): void {
  // Changes the target in place. Nested tables are entered, so { prizeBar: { width: 0 } } keeps
  // the other fields of prizeBar, while an undefined value, as for stamp, overwrites what was
  // there.
  for (const [name, value] of Object.entries(source)) {
    const old: unknown = Reflect.get(target, name);
    if (old && value && typeof value === 'object') override(old, value);
    else Reflect.set(target, name, value);
  }
}

/** A star in the place of a picture that the bundle lacks. Not enumerable: the bundle looks for its frames in its files. */
function lendFrame(bundle: string, key: string): void {
  const { bundles } = vandrel;
  // The star is looked up at once, so the ui bundle must have loaded. A new property defined with
  // a value alone can be neither enumerated nor reassigned.
  Object.defineProperty(bundles[bundle]!.frames, key, { value: bundles.ui!.frames.star_png });
}

/** Skeletons of this name have other slots: those of the list none, `extra` stands where another one does. */
function changeSlots(skeleton: string, missing: readonly string[], extra: Record<string, string> = {}): void {
  // Wraps both methods on the prototype, so skeletons made earlier change too. A further call
  // wraps the wrappers.
  const { prototype } = vandrel.Spine;
  const { hasSlot, getSlot } = prototype;
  // Matches a part of the name; String keeps a skeleton without a name from throwing.
  const isMeant = ({ jsonName }: InstanceType<typeof vandrel.Spine>) => String(jsonName).includes(skeleton);
  // A missing slot is denied first. Otherwise the name is exchanged if extra has it, and the first
  // method answers: with { slot_board_bg: 'slot_table' }, a question about slot_board_bg is
  // answered for slot_table.
  prototype.hasSlot = function (name) {
    if (isMeant(this) && missing.includes(name)) return false;
    return hasSlot.call(this, (isMeant(this) && extra[name]) || name);
  };
  // Exchanges names in the same way, so that a slot hasSlot reports can also be fetched. The
  // missing list is not looked at here.
  prototype.getSlot = function (name) {
    return getSlot.call(this, (isMeant(this) && extra[name]) || name);
  };
}

const PAGES = 10;

/** A picture of its own for each page, as large as the screen. */
function bringPages(): void {
  // Takes the two backgrounds of a level for the pages. The way the screen is held is read once,
  // so turning it later does not change them.
  const { bundles, BundleManifests } = vandrel;
  const isUpright = innerWidth < innerHeight;
  const name = isUpright ? 'game_background_vertical' : 'game_background_horizontal';
  const { urls, meta } = bundles[name]!;
  // The widest phone sees more than the picture has.
  const scale = isUpright ? 1 : 1.6;
  // Gives page_0_view_resources to page_9_view_resources; even pages take background and odd ones
  // background_2, so neighbours differ.
  const pages = Array.from({ length: PAGES }, (_, page) => {
    const key = page % 2 ? 'background_2' : 'background';
    const { url = '' } = urls[key] as { url?: string };
    const { width, height } = meta.sizes![key]!;
    const entry = {
      urls: { background: `~${name}/high/${url.slice(1)}` },
      meta: { sizes: { background: { width: scale * width, height: scale * height } } },
    };
    // The constant tuple type lets Object.fromEntries take these as pairs of key and entry.
    return [`page_${page}_view_resources`, entry] as const;
  });
  BundleManifests.add(Object.fromEntries(pages));
}

/** A map that the player moves, with the stars and prizes that some games have on it. */
function adaptMap(styles: Record<string, object> = {}): void {
  // Has to run before the map is built for the patched styles to show in it. Callers pass only
  // what differs from a map that can be dragged.
  const { overrideStyles, HoseLevel } = vandrel;
  // The caller's fields come last and win. For the upright map this gives draggable, direction and
  // pageHeight together, where a plain spread of styles would lose draggable.
  const tables = { ...styles, PagingScrollView: { draggable: true, ...styles.PagingScrollView } };
  for (const [view, table] of Object.entries(tables)) overrideStyles(vandrel.styles[view] as object, table);
  lendFrame('level', 'level_stars_3_png');
  Object.assign(HoseLevel.prototype, {
    // Progress 4, 9, 14 and so on carry a prize of 20; the others have none.
    getReward(this: { progress: number }) {
      return this.progress % 5 === 4 ? { hard: 20 } : undefined;
    },
  });
}

/** A spark for each move that was left. They end with the scene when the player skips them. */
function showLeftMoves(done: () => void): void {
  // Has the signature that animateBonus is called with: done must be called for the game to go on,
  // so it is the last step of the sequence.
  const { animateHintFly, ComponentMap, WordGameSceneComponent, CallFunc, DelayTime, Sequence } = vandrel;
  const scene = vandrel.Scenes.GetRunningScene()!;
  // Needs a running scene with a word game on it, since the sparks fly from its hint button to its
  // board.
  const { hintButton, boardView } = ComponentMap.get(scene, WordGameSceneComponent)!;
  // Makes a new spark at each call.
  const fly = () => {
    const { spark, action } = animateHintFly!(hintButton!, boardView);
    spark.runAction(action);
  };
  // Always fifteen pairs of spark and pause, whatever moves are left. The pauses add up to 15 *
  // 0.4 = 6 seconds before done.
  const steps = Array.from({ length: 15 }, () => [new CallFunc(fly), new DelayTime(0.4)]).flat();
  scene.runAction(new Sequence([...steps, new CallFunc(done)]));
}

export const otherGames = {
  'choose-friends': {
    title: 'Gifts to chosen friends',
    hint: 'Tap the balloon',
    level: 20,
    choices,
    // The friends are read for a signed-in player, so the phone signs in under its own name.
    prepare: (phone) => phone.plugins.facebook.signIn.signInAs(phone.name),
    stored: () => ({
      quillery_friends: {
        data: Object.fromEntries(FRIENDS.map((name, index) => [`friend-${index}`, { name }])),
        when: Date.now(),
      },
    }),
    // The item is added by hand here, as part of the arrival.
    arrive: () => vandrel.toolbar.addItem(new vandrel.FriendsListRequestsToolbarItem!()),
  },
  'lives-and-stars': {
    title: 'Lives and stars from friends',
    hint: 'Tap the letter on the map',
    level: 20,
    choices,
    prepare: (phone) => phone.plugins.facebook.signIn.signInAs(phone.name),
    // One request of each type from 0 to 7, each from a different friend, so that all kinds stand
    // in one list.
    arrive() {
      const give = (amount: number) => vandrel.notification.create(`+${amount}`);
      // This game has neither lives nor a chest of stars. These objects only show the amount in a
      // notification, and must exist before a request is accepted.
      Object.assign(vandrel, { lives: { give }, starChest: { addStars: give } });
      const reload = () => levels.friendRequests.serverReload(true);
      // The list is loaded again after each request that is sent, so it is complete whichever
      // answer comes last.
      for (const type of [0, 1, 2, 3, 4, 5, 6, 7])
        connector.multi.requests.send(`friend-${type}`, connector.player.id!, type, reload);
    },
  },
  'unit-gift': {
    title: 'A gift in a game that merges',
    hint: 'Tap the letter on the map',
    level: 20,
    choices,
    prepare: (phone) => phone.plugins.facebook.signIn.signInAs(phone.name),
    arrive() {
      // Set before the request goes out, so the list is loaded with the game already of this type.
      vandrel.config.type = 'merge';
      const reload = () => levels.friendRequests.serverReload(true);
      connector.multi.requests.send('friend-15', connector.player.id!, 15, reload);
    },
  },
  'ad-consent': {
    title: "A choice about the store's ads",
    hint: 'Tap the blue button, and answer',
    level: 8,
    choices,
    arrive() {
      const { focusManager, UETConsent, AboutWindow } = vandrel;
      // A real consent object whose isAvailable is replaced on this one instance. It is set before
      // the window is built, which happens only when the focus is free.
      vandrel.uetConsent = Object.assign(new UETConsent(), { isAvailable: () => true });
      focusManager.whenFreeFocus(() =>
        focusManager.showWindow({ focus: 'AboutWindow' }, () => new AboutWindow()),
      );
    },
  },
  'dragged-map': {
    title: 'A map that is moved by hand',
    hint: 'Pull it, throw it, and turn the wheel of the mouse',
    level: 35,
    choices,
    adapt() {
      adaptMap({ LocationView: { loadAnimation: true, minScale: 1 } });
      bringPages();
    },
  },
  'parallax-map': {
    title: 'A background that moves with the map',
    hint: 'Pull the map: what is behind its pages follows at half their speed',
    level: 35,
    choices,
    adapt() {
      const { bundles } = vandrel;
      // With a speed of 0.5 the background moves 50 units while the pages move 100.
      adaptMap({ PagingScrollView: { parallax: { speed: [0.5] } } });
      const name = innerWidth < innerHeight ? 'main_background_vertical' : 'main_background_horizontal';
      // Puts the picture for the present way of holding the screen under the key of the map's
      // background, not enumerable, as in lendFrame.
      Object.defineProperty(bundles.main!.urls, 'episodes_bg_jpg_0', {
        value: bundles[name]!.urls.background,
      });
    },
  },
  'upright-map': {
    title: 'Pages on top of each other',
    hint: 'Pull the map up and down',
    level: 35,
    choices,
    adapt() {
      const direction = vandrel.UI.VERTICAL;
      // The scroll view and the location have to agree on the direction, so both get the same
      // value.
      adaptMap({
        PagingScrollView: { direction, pageHeight: 1334 },
        LocationView: { direction, loadAnimation: true, minScale: 1 },
      });
      bringPages();
    },
  },
  'episode-story': {
    title: 'A story between two episodes',
    hint: 'Close the window of the finished episode',
    level: 16,
    choices,
    // At level 16 describePlayer would store stage 1 and progress 0. Stage 0 with progress 15
    // leaves the map at the end of the finished episode, so its window still comes.
    stored: () => ({ quillery_location_stage: 0, quillery_location_progress: 15 }),
    arrive() {
      // The placeholder for the episode's number stays in the text and is filled when the message
      // is shown.
      Object.assign(vandrel.Messages.getDictionary('ui')!, {
        'StartEpisodeWindow.Title': 'Episode %{episodeNo}',
        'StartEpisodeWindow.Text1':
          'Behind the reef the water grows calm. Somebody has left a bottle in the sand.',
      });
    },
  },
  'korean-letters': {
    title: 'Korean letters',
    hint: 'Open the level',
    level: 20,
    choices,
    adapt() {
      const { CharView, Level } = vandrel;
      // The language stays English, so the Korean font is put under its key.
      CharView.FONTS.en = CharView.FONTS.ko;
      // "Sea", "bridge" and "ribbon".
      const content = { words: ['바다', '다리', '리본'], base: '다본바리', field: ['바다.', '.리본'] };
      // Every level gets this content. The first word runs along the top row and the third along
      // the bottom; the second reads down the middle column, sharing a letter with each.
      Object.assign(Level.prototype, {
        getImageBundle: () => 'letters_ko',
        setupContent(this: InstanceType<typeof Level>) {
          this.content = content;
        },
      });
    },
  },
  'danger-level': {
    title: 'A danger level',
    hint: 'Open the level, and leave it by the back key',
    level: 20,
    choices,
    adapt() {
      // Both are needed here: the feature in the configuration and the tag on the levels.
      vandrel.config.features.push('danger');
      vandrel.Level.prototype.getTag = () => 'tricky';
    },
  },
  'hard-level-badge': {
    title: 'The badge of a hard level',
    hint: 'Open the level, and leave it: it counts as lost',
    level: 20,
    choices,
    adapt() {
      const place = { x: { align: 'left', dx: 12 }, y: { align: 'top', dy: 55 } };
      // The start and the lost window get the same place, so the badge does not jump between them.
      for (const view of ['LevelStartWindow', 'LoseWindow'])
        vandrel.overrideStyles(vandrel.styles[view] as object, { hardLevel: place });
      vandrel.Level.prototype.getTag = () => 'hard';
      const { prototype } = vandrel.Game;
      // Leaving a level now runs the code for losing it, which brings the window with the badge.
      prototype.giveUp = prototype.lose;
    },
  },
  'buttons-apart': {
    title: 'Round buttons apart from the menu bar',
    hint: 'Open a level on an upright screen, and turn it',
    level: 20,
    choices,
    adapt() {
      const { prototype } = vandrel.UpMenuController;
      const { onCreate } = prototype;
      // The first onCreate runs before the styles are read and changed.
      prototype.onCreate = function (this: InstanceType<typeof vandrel.UpMenuController>) {
        onCreate.call(this);
        const place = { x: { align: 'right', dx: -14 }, y: { align: 'bottom', dy: 12 } } as const;
        const { controlButtons } = this.styles;
        // Copies instead of writing into the table, which other menus may share. The remaining
        // fields of controlButtons are kept.
        this.styles = {
          ...this.styles,
          controlButtons: { ...controlButtons, outsideMenu: { ...place, scale: 0.8 } },
        };
      };
    },
  },
  'shop-with-band': {
    title: 'A shop with a band, moving leaves and a notice',
    hint: 'Tap the plus beside the coins, and scroll down on an upright screen',
    level: 25,
    choices,
    adapt() {
      const { jsons } = vandrel.bundles.tile_shop!;
      const value = jsons.gold_for_video_json;
      // One animation serves for both the band and the leaves.
      for (const key of ['shop_header_pattern_json', 'shop_bg_bottom_json'])
        Object.defineProperty(jsons, key, { value });
      vandrel.ShopWindow.PAYMENT_NOTICE = 'ShopWindow.paymentNotice';
    },
  },
  'shop-with-tabs': {
    title: 'Two shops with tabs',
    hint: 'Tap the plus beside the coins, then the other tab',
    level: 25,
    choices,
    adapt() {
      const { HARD_CURRENCY, SOFT_CURRENCY } = vandrel.ShopWindow.TABS;
      // Keyed by the constants of the tabs; the texts are keys of messages.
      vandrel.ShopWindow.HEADING_TABS_CONFIG = {
        [HARD_CURRENCY]: { text: 'ShopWindow.title' },
        [SOFT_CURRENCY]: { text: 'TileShop.subscription.title' },
      };
    },
  },
  'pack-with-time': {
    ...offers['starter-pack-2'],
    title: 'A starter pack with an hour of lives',
    choices,
    adapt() {
      const { bundles, Reward } = vandrel;
      // Takes over how a value of time behaves and replaces only what this game cannot do.
      Reward.register('unlimitedLives', {
        ...Reward.TimeValue,
        // Nothing is credited, so the hour is shown but not given.
        receive: () => undefined,
        // Looked up when the icon is asked for, not at registration.
        getIcon: () => bundles.timer!.frames.timer_png,
      });
    },
  },
  'plain-market': {
    ...offers['promotion-sale'],
    title: 'A market without slots, header and upright stall',
    hint: 'Tap the stall at the side. It tells the time that is left',
    choices,
    adapt() {
      const { jsons } = vandrel.bundles.promotion_sale!;
      // Removed from the loaded bundle, so a lookup finds undefined.
      for (const key of ['bonussale_vertical_bg', 'bonussale_header']) delete jsons[key];
      changeSlots('bonussale', [
        'slot_header',
        'slot_title',
        'slot_lots',
        'slot_description',
        'slot_countdown',
      ]);
      const { PROMOTION_SALE } = vandrel.Offers.TYPES;
      // Entered through override, so the rest of the window's styles stay.
      override(vandrel.styles.PromotionSaleWindow as object, { [PROMOTION_SALE]: { countdown: true } });
    },
  },
  'plain-leagues': {
    ...cups.leagues,
    title: 'Leagues without an upright board',
    choices,
    // The void drops the boolean that delete returns.
    adapt: () => void delete vandrel.bundles.leaders_window!.jsons.leader_board_vertical,
  },
  'rush-ground': {
    ...lightningRush['lightning-rush-prize'],
    title: 'A rush whose rows have a ground of their own',
    choices,
    adapt: () => changeSlots('mission_board', [], { slot_board_bg: 'slot_table' }),
  },
  'left-moves': {
    title: 'A bonus for moves that are left',
    hint: 'Win the level. A tap skips the sparks',
    level: 6,
    choices,
    adapt() {
      // The bonus is due after every win, and showLeftMoves plays in place of the game's own
      // animation.
      Object.assign(vandrel.Game.prototype, {
        needBonusByLeftMoves: () => true,
        animateBonus: showLeftMoves,
      });
    },
  },
  'league-rounds': {
    title: 'A league that borrows the play button',
    hint: 'Tap the button with the number of the round',
    level: 20,
    choices,
    adapt: () => void vandrel.config.features.push('royal_league'),
    arrive() {
      const { Mission, missionManager, registerMission, BaseMissionData, LevelStartWindow } = vandrel;
      // Declared inside arrive because the class it extends is read from the running game.
      class RoundWindow extends LevelStartWindow {
        constructor(league: InstanceType<typeof Mission>) {
          super({ level: vandrel.RoyalLeagueLevelsAdapter!.pickLevel(league) });
        }
      }
      // The button's bundle has no crown, so it gets the star under that key.
      lendFrame('play_button', 'crown_png');
      // The same order as for any added mission: register the data, initialize, then add by the
      // same number.
      registerMission(901, () => ({
        ...BaseMissionData(),
        name: 'RoyalLeague',
        manualFinish: true,
        sideBarJson: false,
        startWindow: RoundWindow,
      }));
      Mission.initialize();
      missionManager.add(901);
    },
  },
  'second-place': {
    title: 'A place beside the map',
    hint: 'Tap the butterfly. The sale at the side is only there',
    level: 50,
    choices,
    adapt() {
      const { bundles, config, Meta, Offers } = vandrel;
      // The slot '1' is the one that the location below names.
      (Meta.SLOTS as string[]).push('1');
      bundles.location_reef = { meta: { locationConfig: { locationType: 'hose' } } } as never;
      const sale = { id: 901, base: Offers.TYPES.CHAIN_SALE, name: 'ReefSale', location: 'reef' };
      // Replaces the list of locations; the sale's location and the entry's id must both be reef.
      config.locations = [{ id: 'reef', slot: 1, retire: false, offers: [sale] }];
    },
    arrive() {
      const { bundles, meta, sideBar, ExpeditionIcon } = vandrel;
      class PlaceIcon extends ExpeditionIcon {
        override animation = bundles.sidebar!.jsons.kingscup_icon_json!;
        /**
         * Only the way to the other place is open: while reef is selected, the icon called Reef is
         * unavailable and the one called Home is available.
         */
        override resetState(): void {
          this.available = this.pageId !== String(meta.selectedLocationId);
          this.setTitle(this.pageId === 'reef' ? 'Reef' : 'Home');
        }
      }
      meta.startLocation('reef');
      for (const place of ['reef', String(meta.getMainLocationId())]) {
        const icon = new PlaceIcon(place);
        // Sets the title and the availability before the icon joins the bar.
        icon.resetState();
        sideBar.addTemporaryIcon(icon);
      }
    },
  },
  'second-book': {
    title: 'A second stickers book',
    hint: 'Close the window. The prize that was not claimed is paid',
    level: 22,
    choices,
    // In the first collection, 0b1111111110, the nine sticker bits are set and the lowest, for a
    // paid prize, is clear. The second, 0b0010110100, has four stickers.
    stored: () => ({ quillery_stickers_book_info: BOOK }),
    arrive() {
      vandrel.stickersBook2 = { getLevelReward: () => 1 };
    },
  },
  'stickers-skin': {
    title: 'The stickers book in another skin',
    hint: 'Put the stickers into the album, and open it',
    level: 22,
    choices,
    // Most are paid, so that the pack is full of duplicates.
    stored: () => ({
      quillery_stickers_book_info: {
        ...BOOK,
        collections: Array.from({ length: 40 }, (_, index) => BOOK.collections[index] ?? 0b1111111111),
        jokers: 2,
      },
    }),
    adapt() {
      // Fields set to undefined in the skin are cleared in the game's tables, so a view finds
      // nothing there.
      for (const [view, table] of Object.entries(STICKERS_SKIN)) override(vandrel.styles[view]!, table);
    },
    arrive() {
      const { stickersBook, focusManager, StickersRewardWindow } = vandrel;
      // Given before waiting, so the stickers are there when the window opens. Of the 40 stored
      // collections only the second lacks stickers, five of nine.
      stickersBook!.givePrize(6, 'buy');
      focusManager.whenFreeFocus(() => {
        // Checked once the focus is free and not before, as the stickers may have been shown by
        // then.
        if (!stickersBook!.newStickers) return;
        focusManager.showWindow({ focus: 'StickersRewardWindow' }, () => new StickersRewardWindow());
      });
    },
  },
} satisfies Record<string, Destination>;
