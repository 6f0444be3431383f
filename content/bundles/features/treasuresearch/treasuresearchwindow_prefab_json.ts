/**
 * Describes the window: a general window prefab gets the title, help and an empty content node.
 * The controller on that node builds the game view, using the TreasureSearch that the window's
 * controller owns, so both work on the same game state.
 */
const view = '#params.view';
const given = { view, args: '#params.args' };

export default {
  params: { args: null, view: null },
  content: {
    type: 'prefab',
    src: { bundle: 'windows', json: 'window_with_bg_prefab_json' },
    components: {
      TreasureSearchWindowPropertySource: given,
      TreasureSearchWindowController: given,
      TreasureSearchCurrencyHintController: given,
    },
    params: {
      view,
      name: 'treasuresearchwindow',
      title: { localize: 'Missions.tsearch.Title' },
      help: '#TreasureSearchWindowPropertySource.showHelp',
      contentPadding: { x: 56, top: 66, bottom: 66 },
      content: {
        name: 'content',
        anchorPoint: { x: 0.5, y: 0.5 },
        components: {
          TreasureSearchContentController: {
            view,
            treasureSearch: '#TreasureSearchWindowController.getTreasureSearch',
          },
        },
      },
    },
  },
};
