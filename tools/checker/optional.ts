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
  fullscreen_icon_png: 'the button is shown on web pages only, never in the app',
  friday_schedule: 'a game without seasonal events has no calendar',
  whirlwind: 'this game has no map under fog',
  'Activity.PassLevel': 'the app has no feed to post to',
  dailycupscene_prefab_json: 'the daily cup is still to be built',
  theme_prefab_json: 'a season may bring its own decorations; the plain scene is complete',
  icon_error: 'shown to developers beside an error, who can do without',
  strict_font_ttf: 'the chat is still to be built',
  gamemessage_fg_png: 'the banner has its edges in its background',
};
