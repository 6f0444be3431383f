/** The side of a cell before the grid is scaled to its field. */
export const CELL = 180;
/** The width of the strip in which a shadow melts into the water. */
export const EDGE = 40;

/** Where the neighbour lies, and how the picture of the edge is turned. */
export const SIDES = {
  top: { col: 0, row: 1, turn: 0 },
  right: { col: 1, row: 0, turn: 90 },
  bottom: { col: 0, row: -1, turn: 180 },
  left: { col: -1, row: 0, turn: 270 },
  topLeft: { col: -1, row: 1, turn: 0 },
  topRight: { col: 1, row: 1, turn: 90 },
  bottomRight: { col: 1, row: -1, turn: 180 },
  bottomLeft: { col: -1, row: -1, turn: 270 },
};
export type Side = keyof typeof SIDES;

export const ROD_BOX = { x: -46, y: -214, width: 62, height: 218 };

const UPRIGHT = {
  width: 660,
  height: 1150,
  timer: { x: 330, y: 1118 },
  header: { x: 330, y: 974, width: 660, height: 196 },
  photos: {
    g: { x: 74, y: 980, rotation: -5 },
    h: { x: 188, y: 972, rotation: 3 },
    j: { x: 302, y: 980, rotation: -3 },
    k: { x: 428, y: 972, rotation: 4 },
  },
  photoScale: 0.95,
  /** The butt of the rod, which leans to the left unless it is mirrored. */
  rod: { x: 632, y: 932, scale: 0.8, lean: -34, isMirrored: false },
  amount: { x: 584, y: 910 },
  field: { x: 330, y: 534, side: 600 },
  /** The start of the bar. */
  progress: { x: 60, y: 112, scale: 0.71, isUpright: false },
};

const WIDE = {
  width: 1380,
  height: 860,
  timer: { x: 160, y: 830 },
  header: { x: 160, y: 394, width: 320, height: 788 },
  photos: {
    g: { x: 88, y: 690, rotation: -6 },
    h: { x: 232, y: 682, rotation: 4 },
    j: { x: 84, y: 526, rotation: 3 },
    k: { x: 224, y: 518, rotation: -5 },
  },
  photoScale: 1.2,
  rod: { x: 76, y: 80, scale: 1.45, lean: -22, isMirrored: true },
  amount: { x: 160, y: 56 },
  field: { x: 770, y: 430, side: 800 },
  progress: { x: 1304, y: 88, scale: 0.91, isUpright: true },
};

export type Measures = typeof UPRIGHT;

/** The table `TreasureSearchView` of the styles. Delays are in seconds. */
export const STYLE = {
  /** By layout. All places are middles. */
  view: [UPRIGHT, WIDE, WIDE] as const,
  fishing: { peckDelay: 1.4, shadowDelay: 7.2 },
  garden: { toolDelay: 1.3, toolDistance: 200, shadowDelay: 2.3 },
  fishShadow: {
    color: { r: 75, g: 80, b: 85 },
    opacity: 95,
    photo: { color: { r: 30, g: 35, b: 40 }, opacity: 170 },
  },
  /** The frame of each item's photograph. Without them the bundle's animation is the header. */
  photographs: {
    g: 'color_bg_foto_1x1',
    h: 'color_bg_foto_2x1',
    j: 'color_bg_foto_2x2',
    k: 'color_bg_foto_3x2',
  } as Record<string, string> | undefined,
  goalBlock: {
    holders: {
      g: { scale: 0.86, zOrder: 1, rotation: 0 },
      h: { scale: 0.48, zOrder: 3, rotation: 0 },
      j: { scale: 0.49, zOrder: 2, rotation: 0 },
      k: { scale: 0.39, zOrder: 0, rotation: -90 },
    },
    /** Where the lights end, seen from the chest, and how high above that their curve goes. */
    explosion: { offset: { x: 35, y: 15 }, arcHeight: 80 },
  },
  progress: { zOrder: 4 },
  field: { border: { width: 60, height: 60 } },
};
