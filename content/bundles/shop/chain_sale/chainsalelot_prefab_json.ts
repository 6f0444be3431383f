const bundle = 'chain_sale';
const source = '#ChainSaleLotPropertySource';
const given = { stage: '#params.stage', logic: '#params.logic' };
const size = { width: 480, height: 270 };
const middle = { x: 240, y: 135 };

const button = {
  type: 'button',
  name: 'button',
  width: 270,
  height: 88,
  position: { x: 240, y: 61 },
  text: `${source}.getButtonText`,
  onClicked: `${source}.onButtonClicked`,
};

export default {
  params: { stage: null, logic: null },
  content: {
    contentSize: size,
    components: {
      ChainSaleLotController: given,
      ChainSaleLotPropertySource: { ...given, openedButtonType: 'button_green' },
      Rebuildable: {},
    },
    children: [
      { type: 'scale9', name: 'tile', src: `${source}.getTileFrame`, contentSize: size, position: middle },
      {
        type: 'scale9',
        name: 'rewardBg',
        src: `${source}.getRewardsBgFrame`,
        contentSize: { width: 440, height: 140 },
        position: { x: 240, y: 181 },
      },
      {
        type: 'rewardsList',
        name: 'rewards',
        src: `${source}.getRewards`,
        position: { x: 240, y: 181 },
        options: {
          event: 'PURCHASE',
          font: 'WINDOW_TEXT',
          textDirection: 'vertical',
          textMargin: 0,
          iconWrap: { width: 110, height: 84 },
          fitToBox: { width: 410, height: 128 },
        },
      },
      { ...button, if: `${source}.isOpened`, buttonType: `${source}.getButtonType` },
      // The usual button is green, and only the lot that is next may say "go on".
      { ...button, if: `${source}.isLocked`, buttonType: 'button_blue' },
      {
        if: `${source}.isLocked`,
        type: 'spine',
        name: 'lock',
        src: { bundle, json: 'lock' },
        animation: 'idle',
        zOrder: 10,
        position: { x: 388, y: 66 },
      },
      {
        type: 'text',
        name: 'claimed',
        src: { localize: 'ChainSaleWindow.claimed' },
        font: 'WINDOW_TEXT',
        fitTo: { width: 220 },
        visible: false,
        position: { x: 240, y: 64 },
      },
      {
        type: 'spine',
        name: 'checkmark',
        src: { bundle, json: 'checkmark' },
        visible: false,
        position: { x: 80, y: 64 },
      },
      {
        type: 'spine',
        name: 'particles',
        src: { bundle, json: 'particles' },
        animation: `${source}.getParticlesAnimation`,
        visible: `${source}.isOpened`,
        position: middle,
      },
      {
        if: `${source}.hasArrow`,
        type: 'sprite',
        name: 'arrow',
        src: { bundle, frame: 'arrow' },
        position: `${source}.getArrowPosition`,
        rotation: `${source}.getArrowRotation`,
      },
    ],
  },
};
