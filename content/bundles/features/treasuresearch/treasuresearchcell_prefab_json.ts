import { CELL, EDGE, SIDES } from './measures';

const controller = '#TreasureSearchCellController';
const MIDDLE = CELL / 2;
/** One more, so that no line of the fish stays between an edge and the next cell. */
const REACH = (CELL - EDGE) / 2 + 1;

const edges = Object.entries(SIDES).map(([side, { col, row, turn }]) => ({
  type: 'sprite',
  name: `edge_${side}`,
  if: `${controller}.hasFishEdge${side[0]!.toUpperCase()}${side.slice(1)}`,
  src: { bundle: 'treasuresearch', frame: col && row ? 'edge_corner' : 'edge_side' },
  rotation: turn,
  position: { x: MIDDLE + col * REACH, y: MIDDLE + row * REACH },
}));

/** This cell's part of the shadow of a fish. Towards what is hidden it melts into the water. */
const piece = {
  type: 'clip',
  name: 'piece',
  if: `${controller}.hasFishPiece`,
  // Each clipped piece costs a draw call.
  visible: `${controller}.getFishOpacity`,
  contentSize: { width: CELL, height: CELL },
  position: { x: MIDDLE, y: MIDDLE },
  children: [
    {
      type: 'spine',
      name: 'fish',
      src: `${controller}.getFishJson`,
      animation: { name: 'still', loop: false },
      opacity: `${controller}.getFishOpacity`,
    },
    ...edges,
  ],
};

export default {
  params: { treasureSearch: null, row: null, col: null },
  content: {
    contentSize: { width: CELL, height: CELL },
    components: {
      TreasureSearchCellController: {
        treasureSearch: '#params.treasureSearch',
        row: '#params.row',
        col: '#params.col',
      },
      TreasureSearchCellBehavior: { reveal: { duration: 0.35 } },
    },
    children: [piece],
  },
};
