/** The side of a cell before the grid is scaled to its field. */
export const CELL = 180;
export const ROD_BOX = { x: -46, y: -214, width: 62, height: 218 };

const UPRIGHT = {
  width: 660,
  height: 1084,
  timer: { x: 330, y: 1054 },
  header: { x: 330, y: 920, width: 660, height: 190 },
  photos: {
    g: { x: 70, y: 924, rotation: -6 },
    h: { x: 178, y: 916, rotation: 4 },
    j: { x: 286, y: 924, rotation: -3 },
    k: { x: 394, y: 916, rotation: 5 },
  },
  photoScale: 1,
  /** The butt of the rod, which leans to the left unless it is mirrored. */
  rod: { x: 628, y: 878, scale: 0.8, lean: -36, isMirrored: false },
  amount: { x: 584, y: 858 },
  field: { x: 330, y: 484, side: 660 },
  /** The start of the bar. */
  progress: { x: 62, y: 78, scale: 0.7, isUpright: false },
};

const WIDE = {
  width: 1380,
  height: 860,
  timer: { x: 160, y: 830 },
  header: { x: 160, y: 394, width: 320, height: 788 },
  photos: {
    g: { x: 88, y: 690, rotation: -6 },
    h: { x: 232, y: 682, rotation: 4 },
    j: { x: 88, y: 526, rotation: 3 },
    k: { x: 232, y: 518, rotation: -5 },
  },
  photoScale: 1.28,
  rod: { x: 76, y: 80, scale: 1.45, lean: -22, isMirrored: true },
  amount: { x: 160, y: 56 },
  field: { x: 770, y: 430, side: 860 },
  progress: { x: 1300, y: 74, scale: 0.93, isUpright: true },
};

/** By layout. All places are middles. */
export const VIEW = [UPRIGHT, WIDE, WIDE] as const;
export type Measures = typeof UPRIGHT;
