import type { Slot } from '../../tools/packer/skeleton';
import { SHADOW } from './colours';
import { at, fade, glow, picture, plate, round } from './draw';
import { palm } from './palms';
import { cloud, type Light } from './scene';

/** The little beach in a frame on which a window shows its prize: the sun stands behind it, the sand lies under it. */

const BORDER = 8;
const BEAMS = 16;
/** The halves reach over the middle, so that no seam shows. */
const LAP = 1;

export interface Stage {
  width: number;
  height: number;
  light: Light;
  /** Where the sun stands and where the sand begins, upwards from the middle. */
  sun: number;
  shore: number;
  /** Under what stands in the middle, by its height and its half width. */
  shadow?: readonly [y: number, radius: number];
}

/** Only its left half is whole: the palm and the cloud stand there. */
function drawStage({ width, height, light, sun, shore, shadow }: Stage): string {
  const [right, bottom] = [width / 2, height / 2];
  const horizon = shore + 52;
  const reach = Math.hypot(right, bottom) + Math.abs(sun);
  const beam = `<path d="M0 0L-${round(reach / 10)} ${round(-reach)}H${round(reach / 10)}Z"/>`;
  const beams = Array.from({ length: BEAMS }, (_, index) =>
    at({ turn: (360 * (index + 0.5)) / BEAMS }, beam),
  );
  const sand = (y: number) => `M${-right} ${20 - y}Q0 ${-20 - y} ${right} ${20 - y}V${bottom}H${-right}Z`;
  const glint = (x: number, y: number, length: number) =>
    plate(x - right, y - horizon, length, 4, 2, 'fill="#FFFFFF" opacity=".6"');
  const shapes = [
    plate(0, 0, width, height, 0, `fill="${fade(...light.sky)}"`),
    at({ x: -right * 0.5, y: 62 - bottom, scale: 0.5, opacity: 0.85 }, cloud(light)),
    at({ y: -sun }, `<g fill="#FFF3AE" opacity=".34">${beams.join('')}</g>`),
    `<circle cy="${-sun}" r="${round(bottom * 1.15)}" fill="${glow('#FFFBE0/.95', '#FFF0A8/.5@.5', '#FFF0A8/0')}"/>`,
    `<path d="M${-right} ${-horizon}H${right}V${bottom}H${-right}Z" fill="${fade(`${light.sea[1]}@0`, `${light.sea[3]}@.3`)}"/>`,
    glint(100, 12, 44),
    glint(146, 25, 34),
    `<path d="${sand(shore + 8)}" fill="${light.foam}"/>`,
    `<path d="${sand(shore)}" fill="${light.wet}"/>`,
    `<path d="${sand(shore - 7)}" fill="${fade(...light.sand)}"/>`,
    at({ x: 34 - right, y: 34 - shore, scale: 0.62 }, palm(330, -46)),
    `<ellipse cy="${(bottom - shore) / 2}" rx="${width * 0.42}" ry="${(bottom + shore) * 0.42}" fill="${glow('#FFFDF0/.8', '#FFFDF0/0')}"/>`,
    shadow
      ? `<ellipse cy="${-shadow[0]}" rx="${shadow[1]}" ry="${shadow[1] / 8}" fill="${glow(`${SHADOW}/.5`, `${SHADOW}/.36@.6`, `${SHADOW}/0`)}"/>`
      : '',
  ];
  const frame = (paint: string, dy = 0) => plate(0, dy, width, height, 34, paint);
  const framed = [
    `<clipPath id="frame">${frame('')}</clipPath>`,
    `<g clip-path="url(#frame)">${shapes.join('')}`,
    // Sunk into the paper: dark along its top. A blur would end at the middle.
    ...[30, 22, 14].map((breadth) =>
      frame(`fill="none" stroke="${SHADOW}" stroke-width="${breadth}" opacity=".08"`, 4),
    ),
    '</g>',
    frame('fill="none" stroke="#D29C58" stroke-width="6"'),
  ];
  return framed.join('');
}

/** Its left half: the right one is the same, mirrored, and the page of pictures holds it once. */
export function halfStage(stage: Stage): string {
  const [across, down] = [(stage.width + BORDER) / 2 + LAP, stage.height + BORDER];
  return picture(across, down, drawStage(stage), {
    x: LAP - across,
    y: -down / 2,
    width: across,
    height: down,
  });
}

/** All of it with what stands there, as one picture that does not move. */
export function stillStage(stage: Stage, ...things: string[]): string {
  const [across, down] = [stage.width + BORDER, stage.height + BORDER];
  const whole = drawStage(stage);
  const half = `<rect x="${-across / 2}" y="${-down / 2}" width="${across / 2}" height="${down}"/>`;
  // Cut right in the middle, between two pixels: through one, each shape fades alone, and a line shows.
  const right = `<clipPath id="half">${half}</clipPath><g clip-path="url(#half)">${whole}</g>`;
  return picture(across, down, whole + at({ scale: [-1, 1] }, right) + things.join(''));
}

/** Both halves, for a skeleton. */
export function stageSlots<B extends string>(bone: B, picture: string, width: number) {
  const x = (width + BORDER) / 4 - LAP / 2;
  return {
    left: { bone, picture, at: [-x, 0] },
    right: { bone, picture, at: [x, 0], scale: [-1, 1] },
  } satisfies Record<string, Slot<B>>;
}
