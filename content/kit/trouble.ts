/*
 * Stacks a framed disc of sky, a cloud and a red badge with an exclamation mark in one picture;
 * the badge comes last because it overlaps the cloud.
 */
import { CANDY } from './colours';
import { at, fade, picture } from './draw';

/**
 * Three arcs, closed by a flat base at y 38.
 */
const CLOUD = 'M-44 38A27 27 0 0 1 -46 -16A42 42 0 0 1 33 -20A29.5 29.5 0 1 1 42 38Z';
/**
 * Both shades go into the badge: `lip` as its rim, `face` inside.
 */
const { face, lip } = CANDY.red;

/** Something did not come: a cloud with a red mark. */
export const trouble = () =>
  picture(
    200,
    170,
    [
      `<circle r="82" fill="#D29C58"/><circle r="77" fill="${fade('#5CC4F5', '#E2F9EF')}"/>`,
      at({ y: -8, scale: 0.95 }, `<path d="${CLOUD}" fill="${fade('#FFFFFF', '#D5F1F8')}"/>`),
      at(
        { x: 58, y: 42 },
        `<circle r="38" fill="#FFFDF4"/><circle r="34" fill="${lip}"/><circle r="31" fill="${fade(...face)}"/>`,
        '<path d="M0 -15V3" stroke="#FFFFFF" stroke-width="9" stroke-linecap="round"/><circle cy="16" r="5" fill="#FFFFFF"/>',
      ),
    ].join(''),
  );
