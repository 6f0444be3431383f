/*
 * Describes one lot: its stone, the rewards, the button, the lock, and the signs that appear once
 * it is taken. Nearly everything that depends on the lot's state is asked from its property
 * source, while the controller later finds the children by name to open the lot or hand it over.
 * Parts under "if" are there or not when the tree is built, and parts under "visible" exist but
 * may be hidden, so the controller can show them later.
 */
import { CANDY } from '../../../kit/colours';
import { LOT } from './measures';

const bundle = 'chain_sale';
/**
 * Strings that begin so are answered by the lot's property source.
 */
const source = '#ChainSaleLotPropertySource';
/**
 * Both components get the same stage and logic, so they speak of the same lot.
 */
const given = { stage: '#params.stage', logic: '#params.logic' };
const middle = { x: LOT.width / 2, y: LOT.height / 2 };
/**
 * Shared by the rewards, their glow and their rays, which have to lie on one point above the
 * button.
 */
const prizes = { x: middle.x, y: 200 };
/**
 * Also the height of the claimed text and the checkmark, which take the button's place.
 */
const BUTTON_Y = 78;

/**
 * Handed to the property source as an option, which gives it back as the button type of an opened
 * lot. The disabled look comes from the common buttons bundle.
 */
const OPENED_BUTTON = {
  button_png: { bundle, frame: 'yellow_button' },
  button_on_png: { bundle, frame: 'yellow_button_on' },
  button_off_png: { bundle: 'buttons', frame: 'button_disabled_png' },
};

/**
 * What the gold and the blue button have in common. Both carry the same name, and as a lot is
 * either opened or locked, just one is there to be found by it.
 */
const button = {
  type: 'button',
  name: 'button',
  width: 270,
  height: 88,
  position: { x: middle.x, y: BUTTON_Y },
  text: `${source}.getButtonText`,
  onClicked: `${source}.onButtonClicked`,
};

/**
 * The names of the children are a contract with the controller, which looks them up to play its
 * animations. The lock is built for a locked lot alone, so code that looks for it has to allow for
 * none. The claimed text and the checkmark start hidden and come up at the hand-over. The glow, 64
 * wide, is drawn 2.6 times as large, about 166.
 */
export default {
  params: { stage: null, logic: null },
  content: {
    contentSize: LOT,
    components: {
      ChainSaleLotController: given,
      ChainSaleLotPropertySource: { ...given, openedButtonType: OPENED_BUTTON },
      Rebuildable: {},
    },
    children: [
      { type: 'sprite', name: 'tile', src: `${source}.getTileFrame`, position: middle },
      {
        type: 'sprite',
        name: 'rewardBg',
        src: `${source}.getRewardsBgFrame`,
        scale: 2.6,
        position: prizes,
      },
      {
        type: 'spine',
        name: 'rays',
        src: { bundle, json: 'rays' },
        animation: 'animation',
        visible: `${source}.isOpened`,
        position: prizes,
      },
      {
        type: 'rewardsList',
        name: 'rewards',
        src: `${source}.getRewards`,
        position: prizes,
        options: {
          event: 'PURCHASE',
          font: 'WINDOW_TEXT',
          textDirection: 'vertical',
          textMargin: 0,
          small: false,
          margin: { x: 10 },
          iconWrap: { width: 100, height: 104 },
          fitToBox: { width: 340, height: 150 },
        },
      },
      {
        ...button,
        if: `${source}.isOpened`,
        buttonType: `${source}.getButtonType`,
        // White is only legible on gold within its darkest tone.
        font: { size: 49, color: 'WHITE', stroke: { color: `0x${CANDY.gold.lip.slice(1)}`, size: 3 } },
      },
      // The usual button is green, which says "go on".
      { ...button, if: `${source}.isLocked`, buttonType: 'button_blue' },
      {
        if: `${source}.isLocked`,
        type: 'spine',
        name: 'lock',
        src: { bundle, json: 'lock' },
        animation: 'idle',
        zOrder: 10,
        position: { x: 356, y: BUTTON_Y + 6 },
      },
      {
        type: 'text',
        name: 'claimed',
        src: { localize: 'ChainSaleWindow.claimed' },
        font: 'WINDOW_TEXT',
        fitTo: { width: 220 },
        visible: false,
        position: { x: middle.x + 20, y: BUTTON_Y },
      },
      {
        type: 'spine',
        name: 'checkmark',
        src: { bundle, json: 'checkmark' },
        visible: false,
        position: { x: 86, y: BUTTON_Y },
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
        src: { bundle, frame: 'small_stone_png' },
        position: `${source}.getArrowPosition`,
        // Turned with its sign, the stone would be lit from the side.
        children: [
          {
            type: 'sprite',
            src: { bundle, frame: 'arrow' },
            rotation: `${source}.getArrowRotation`,
            components: {
              AlignmentComponent: { alignment: { x: { align: 'center' }, y: { align: 'center', dy: 5 } } },
            },
          },
        ],
      },
    ],
  },
};
