/**
 * Wraps the general last chance window and fills in title, amount and icon from its own property
 * source, while `view` and `args` pass through unchanged.
 */
const given = { view: '#params.view', args: '#params.args' };
const source = '#TreasureSearchLastChanceWindowPropertySource';

export default {
  params: { args: null, view: null, theme: {} },
  content: {
    type: 'prefab',
    src: { bundle: 'mission_last_chance', json: 'missionlastchancewindow_prefab_json' },
    components: { TreasureSearchLastChanceWindowPropertySource: given },
    params: {
      ...given,
      title: `${source}.getTitle`,
      amount: `${source}.getAmount`,
      icon: `${source}.getIcon`,
    },
  },
};
