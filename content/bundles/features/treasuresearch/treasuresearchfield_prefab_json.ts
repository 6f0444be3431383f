/**
 * Lays out the field as a clip holding a centred node and a grid, with sizes and positions asked
 * from one property source.
 */
const source = '#TreasureSearchFieldPropertySource';

/**
 * Repeater makes a cell for each item of getCells(). The item itself becomes the cell's params, so
 * it has to carry `treasureSearch`, `row` and `col`.
 */
const grid = {
  name: 'grid',
  contentSize: `${source}.getGridContentSize`,
  scale: `${source}.getGridScale`,
  position: `${source}.getGridPosition`,
  components: { Repeater: { repeat: `${source}.getCells` } },
  children: [
    {
      type: 'prefab',
      src: { bundle: 'treasuresearch', json: 'treasuresearchcell_prefab_json' },
      params: '#item',
    },
  ],
};

export default {
  params: { treasureSearch: null, parentView: null },
  content: {
    type: 'clip',
    // Only while the field slides: fish and floats reach over its edge.
    clipping: false,
    contentSize: `${source}.getScrollSize`,
    position: `${source}.getScrollPositions`,
    components: {
      TreasureSearchFieldPropertySource: {
        treasureSearch: '#params.treasureSearch',
        parentView: '#params.parentView',
      },
    },
    children: [
      {
        name: 'field',
        contentSize: `${source}.getFieldContentSize`,
        position: `${source}.getFieldPosition`,
        children: [grid],
      },
    ],
  },
};
