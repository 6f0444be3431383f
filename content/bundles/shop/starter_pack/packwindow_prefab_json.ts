/*
 * Describes the pack window as data: the theme's picture next to a column of rewards, note and buy
 * button. The '#' strings name members of the property source and the controller, so renaming a
 * member there means changing it here too.
 */
import { CENTRED, offerWindow } from '../../../kit/prefab';

const text = { type: 'text', font: 'WINDOW_TEXT', alignment: 'center' };

const item = {
  type: 'layout',
  direction: 'vertical',
  margin: 4,
  children: [
    { type: 'nodeFromSource', src: '#item.icon' },
    { ...text, src: '#item.text' },
  ],
};

/**
 * A rewards count of 0 drops the panel. Otherwise Repeater makes one item for each entry of
 * listRewards, which '#item' stands for. The controller finds 'rewards' and 'buyButton' by these
 * names.
 */
const terms = [
  {
    if: '#PackWindowPropertySource.getRewardsCount',
    type: 'scale9',
    src: { bundle: 'starter_pack', frame: 'rewards_bg_png' },
    contentSize: { width: 540, height: 190 },
    children: [
      {
        type: 'layout',
        name: 'rewards',
        direction: 'horizontal',
        margin: 26,
        components: { Repeater: { repeat: '#PackWindowPropertySource.listRewards' }, ...CENTRED },
        children: [item],
      },
    ],
  },
  {
    ...text,
    src: { localize: 'PackWindow.note' },
    font: 'WINDOW_SMALL_TEXT',
    dimensions: { width: 520 },
    fitTo: { height: 110 },
  },
  {
    type: 'button',
    name: 'buyButton',
    width: 340,
    height: 110,
    text: '#PackWindowPropertySource.getPriceText',
    onClicked: '#PackWindowController.onBuyClicked',
  },
];

export default offerWindow('PackWindow', {
  content: {
    type: 'layout',
    direction: 'roomy',
    margin: 24,
    children: [
      { type: 'spine', src: '#theme.picture', animation: 'animation' },
      { type: 'layout', direction: 'vertical', margin: 24, children: terms },
    ],
  },
});
