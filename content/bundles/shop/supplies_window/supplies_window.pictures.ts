/*
 * Draws the pictures of the window: the parcel in two parts, the boat, the cards of the days, the
 * paper and small marks.
 */
import { CANDY, IVORY } from '../../../kit/colours';
import { at, fade, glow, picture, plate } from '../../../kit/draw';
import { cloud, LIGHTS } from '../../../kit/scene';
import { spark } from '../../../kit/sparkles';
import { tickBadge } from '../../../kit/tickBadge';
import { card, parcelBox, parcelLid, supplyBoat } from '../../../kit/wares';

/**
 * Box and lid share one canvas and scale, so they fit together when the skeleton lays both at the
 * same point.
 */
const large = (shapes: string) => picture(130, 130, at({ scale: 1.25 }, shapes));

/**
 * The face is 10 lower in height than the lip and sits 5 higher: their tops meet, and 10 of the
 * lip shows below.
 */
const sheet =
  plate(0, 0, 552, 222, 32, `fill="${IVORY.lip}"`) +
  plate(0, -5, 552, 212, 32, `fill="${fade('#FBEBC6@0', '#F8E6BC@.17')}"`) +
  plate(0, -5, 544, 204, 28, `fill="none" stroke="${fade('#FFFFFF/.9', '#FFFFFF/0@.17')}" stroke-width="3"`);

/**
 * Six crests of 44 make 264, more than the frame's 178, so a shifted wave still reaches both
 * sides.
 */
const wave = (y: number, shift: number, paint: string) =>
  `<path d="M${shift - 132} ${y}${'q22 -15 44 0'.repeat(6)}V100H-132Z" fill="${paint}"/>`;

/** It brings a parcel every day: as large as the cards of the days beside it. */
function boat(): string {
  const [width, height] = [178, 170];
  // One outline serves as clip, sky and border. The border comes after the clipped group, or the
  // outer half of its stroke would be cut off.
  const frame = (paint: string) => plate(0, 0, width, height, 32, paint);
  return picture(
    width + 6,
    height + 6,
    [
      `<clipPath id="frame">${frame('')}</clipPath><g clip-path="url(#frame)">`,
      frame(`fill="${fade('#3FB2E3', '#E2F9EF@.7')}"`),
      `<circle cx="34" cy="-24" r="74" fill="${glow('#FFFBE0', '#FFF0A8/.6@.3', '#FFF0A8/0')}"/>`,
      at({ x: -56, y: -50, scale: 0.26 }, cloud(LIGHTS.morning)),
      wave(32, -8, '#7FE3D6'),
      at({ x: 2, y: 0, scale: 1.45, turn: -3 }, supplyBoat()),
      wave(52, -22, fade('#4CCAD2', '#2AA6C6@.6')),
      wave(68, 4, fade('#2FB4CB', '#1B8FB4')),
      '</g>',
      frame('fill="none" stroke="#D29C58" stroke-width="5"'),
    ].join(''),
  );
}

export default {
  box_png: large(parcelBox()),
  lid_png: large(parcelLid()),
  boat_png: boat(),
  day_bg_png: card(110, ['#F4FFFC', '#BDEBE9'], '#6FBAC2'),
  selected_png: card(110, ['#FFF3AE', CANDY.gold.face[0]], CANDY.gold.face[1]),
  paper_png: picture(560, 230, sheet),
  ribbon_png: picture(260, 56, plate(0, 0, 256, 52, 26, `fill="${fade('#EC5B55', '#C9353F')}"`)),
  strike_png: picture(12, 4, plate(0, 0, 12, 4, 0, 'fill="#C80000"')),
  tick_png: tickBadge(60),
  spark_png: spark(44),
};
