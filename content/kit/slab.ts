import { CANDY, type Candy, type CandyName, SHADOW } from './colours';
import { fade, picture, plate, round, soft } from './draw';

export interface SlabShape {
  width: number;
  /** Height of the face, without its lip. */
  height: number;
  radius?: number;
  lip?: number;
}

export interface SlabLook extends Candy {
  pressed?: boolean;
  /** Strength of the white line and of the gloss. */
  line?: number;
  gloss?: number;
}

/** What is pressed: a thick face over a darker lip, lit from above. The middle of the face is at 0, 0. */
export function slab(shape: SlabShape, look: SlabLook): string {
  const { width, height, radius = Math.min(40, height * 0.37), lip = Math.round(height * 0.09) } = shape;
  const { face, lip: edge, pressed = false, line = 0.8, gloss = 0.5 } = look;
  const sunk = pressed ? lip - 2 : 0;
  const left = round(width / 2 - 8);
  const top = round(8 - height / 2 + sunk);
  const middle = round(sunk - height * 0.04);
  const corner = round(Math.max(3, Math.min(radius - 11, left, middle - top - 1)));
  const shine = [
    `M${-left} ${middle} V${top + corner} Q${-left} ${top} ${-left + corner} ${top}`,
    `H${left - corner} Q${left} ${top} ${left} ${top + corner} V${middle}`,
    `Q0 ${round(middle + height * 0.1)} ${-left} ${middle}Z`,
  ].join(' ');
  return [
    plate(0, lip + 4, width - 4, height, radius, `fill="${SHADOW}" opacity=".32" filter="${soft(4)}"`),
    plate(0, (lip + sunk) / 2, width, height + lip - sunk, radius, `fill="${edge}"`),
    plate(0, sunk, width, height, radius, `fill="${pressed ? face[1] : fade(...face)}"`),
    plate(
      0,
      sunk,
      width - 6,
      height - 6,
      radius - 3,
      `fill="none" stroke="${fade('#FFFFFF/.8', '#FFFFFF/.1', '#FFFFFF/0')}" stroke-width="3" opacity="${round(line * (pressed ? 0.5 : 1))}"`,
    ),
    `<path d="${shine}" fill="${fade('#FFFFFF/.4', '#FFFFFF/.1')}" opacity="${round(gloss * (pressed ? 0.2 : 1))}"/>`,
  ].join('');
}

/** Room that a slab's picture leaves for its shadow. */
export const SHADOW_ROOM = { side: 5, top: 2, bottom: 10 };

export interface ButtonOptions {
  pressed?: boolean;
  radius?: number;
  /** What stands on its face. */
  sign?: string;
  /** The middle of the face is the middle of the picture, which is therefore higher than asked for. */
  centred?: boolean;
}

/** A button's picture of the given size. */
export function button(
  width: number,
  height: number,
  colour: CandyName,
  { pressed = false, radius, sign = '', centred = false }: ButtonOptions = {},
): string {
  const { side, top, bottom } = SHADOW_ROOM;
  const lip = Math.round((height - top - bottom) * 0.083);
  const face = { width: width - 2 * side, height: height - top - bottom - lip, radius, lip };
  const quiet = colour === 'sand' ? { line: 0.6, gloss: 0.3 } : {};
  const shapes = slab(face, { ...CANDY[colour], ...quiet, pressed });
  const onFace = sign && pressed ? `<g transform="translate(0 ${lip - 2})">${sign}</g>` : sign;
  if (centred) return picture(width, face.height + 2 * (lip + bottom), shapes + onFace);
  return picture(width, height, shapes + onFace, { x: -width / 2, y: -top - face.height / 2, width, height });
}
