/** Lists hold one value for each layout: upright, square, wide. */
export const STYLE = {
  opening: 'fromSides' as 'fromSides' | 'fromBelow',
  panel: { height: [240, 280, 280], margin: [0, 30, 30], bottom: 20 },
  person: { scale: [0.65, 0.8, 1], inset: [20, 75, 75], feet: 450, margin: 100 },
  /** How far the middle of the name plate lies below the panel's edge. */
  titleDrop: [0, 10, 10],
  arrowLift: 6,
  text: { left: [20, 70, 70], right: [20, 50, 50], top: [30, 50, 50], optimization: 1000 },
  image: {
    width: [450, 510, 600],
    height: [300, 340, 400],
    padding: 20,
    distance: 300,
    lift: 100,
    gap: 20,
    arc: 120,
  },
};
