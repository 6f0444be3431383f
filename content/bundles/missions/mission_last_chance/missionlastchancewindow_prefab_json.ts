/**
 * Describes the last chance window as data: a shared window prefab is filled with two columns, one
 * showing what is at stake and one holding the question and its two buttons. The strings that
 * begin with `#` refer to params or to the controller, which reads `view`, `args` and `amount`
 * from the components block.
 */
const controller = '#MissionLastChanceWindowController';
const frame = (name: string) => ({ bundle: 'mission_last_chance', frame: name });

const text = (src: unknown, font: string) => ({
  type: 'text',
  src,
  font,
  alignment: 'center',
  dimensions: { width: 540, height: 0 },
});

/**
 * The controller finds `amount` by this name and replaces the '0' each time the window is shown.
 */
const remainder = {
  type: 'scale9',
  src: frame('lcm_trop_bgslot'),
  contentSize: { width: 540, height: 250 },
  children: [
    { type: 'sprite', src: frame('last_chance_clock'), position: { x: 140, y: 128 } },
    { type: 'sprite', src: '#params.icon', rotation: 20, scale: 1.2, position: { x: 310, y: 128 } },
    { type: 'text', name: 'amount', src: '0', font: 'DIALOGUE_MESSAGE_TEXT', position: { x: 430, y: 120 } },
  ],
};

/**
 * `look` is spread last, so it may override the fields above it. `action` must be the name of a
 * controller method, such as `onStay`, and `stayButton` is also looked up by name.
 */
const button = (name: string, key: string, action: string, look: object) => ({
  type: 'button',
  name,
  text: { localize: key },
  onClicked: `${controller}.${action}`,
  ...look,
});

const column = { type: 'layout', direction: 'vertical', margin: 24 };

export default {
  params: { args: null, view: null, title: null, amount: null, icon: '#theme.currencyIcon', theme: {} },
  content: {
    type: 'prefab',
    src: { bundle: 'windows', json: 'window_with_bg_prefab_json' },
    components: {
      MissionLastChanceWindowController: {
        view: '#params.view',
        args: '#params.args',
        amount: '#params.amount',
      },
    },
    params: {
      view: '#params.view',
      name: 'missionlastchancewindow',
      title: { localize: 'MissionLastChanceWindow.title' },
      content: {
        type: 'layout',
        direction: 'roomy',
        margin: 24,
        children: [
          { ...column, children: [text('#params.title', 'WINDOW_TEXT'), remainder] },
          {
            ...column,
            children: [
              text({ localize: 'MissionLastChanceWindow.text' }, 'WINDOW_SMALL_TEXT'),
              button('stayButton', 'MissionLastChanceWindow.stay', 'onStay', { width: 420, height: 110 }),
              button('quitButton', 'MissionLastChanceWindow.quit', 'onQuit', {
                width: 300,
                height: 84,
                buttonType: 'small_button_blue',
              }),
            ],
          },
        ],
      },
    },
  },
};
