/** What toolbar buttons of other kinds of game name. */
const FOREIGN_BUTTONS = [
  'toolbar_orders_icon_png',
  'toolbar_units_library_icon_png',
  'toolbar_unit_shop_icon_png',
  'toolbar_travel_book_icon_png',
  'toolbar_clans_icon_png',
  'toolbar_locations_icon_png',
  'toolbar_stickers_book2_png',
  'toolbar_achievements_icon_png',
  'unitmagnet_json',
  'dynamite_json',
  'use',
];

/**
 * Names that the game asks for and can do without, each with the reason. Whoever adds the picture, text or animation
 * deletes its line here.
 */
export const OPTIONAL: Record<string, string> = {
  debug_meta_json: 'a developer may lay it into a bundle to try other information about it',
  wait_transition_json: 'a transition that takes long shows the usual waiting animation',
  drift_pattern: 'the pattern of the transition may stand still',
  alert: 'buttons drawn as skeletons may jump to call the player; the others need no such animation',
  big_gold_icon_png: 'the small icon is sharp enough beside large texts',
  big_coin_icon_png: 'the small icon is sharp enough beside large texts',
  big_ad_icon_png: 'the small icon is sharp enough beside large texts',
  gold_icon_off_png: 'no booster button of this skin has a dimmed content',
  ad_icon_off_png: 'no booster button of this skin has a dimmed content',
  fullscreen_icon_png: 'the button is shown on web pages only, never in the app',
  friday_schedule: 'a game without seasonal events has no calendar',
  ...Object.fromEntries(FOREIGN_BUTTONS.map((name) => [name, 'this game has no such toolbar button'])),
  meta_star_png: 'this game has no extra bar',
  whirlwind: 'this game has no map under fog',
  vk_json: 'lists share pictures that were uploaded to one portal; the app has its own',
  'Activity.PassLevel': 'the app has no feed to post to',
  theme_prefab_json: 'a season may bring its own decorations; the plain scene is complete',
  unlimitedLives_png: 'this game sells no lives',
  livesproducttile_prefab_json: 'this game sells no lives',
  shop_header_pattern_json: 'a skin may give the shop a header; this one has a ribbon',
  shop_bg_bottom_json: 'the leaves under the shop may be a still picture',
  personLeft: 'a window may bring a character of its own; otherwise the hero stands beside it',
  confirmexit_window_json: 'the sad hero beside the window is picture enough',
  app_confirmexit_window_json: 'the sad hero beside the window is picture enough',
  all_done_window_json: 'the happy hero beside the window is picture enough',
  'all_done_window.theme_json': 'the prefab has a theme of its own',
  'rate_window.text_bg_png': 'the text stands on the paper of the window',
  stickers_png: 'the bar of a collection needs no sign: its stickers lie right below it',
  cell_dirt: 'the squares of the treasure search lie on one pond',
  bg_animation: 'the treasure search has photographs for its header',
  lawnmower: 'the treasure search has a rod for its tool',
  gamemessage_fg_png: 'the banner has its edges in its background',
};
