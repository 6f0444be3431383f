/*
 * Draws the pictures that the chest skeleton refers to by name: closed chest, lid and box in five
 * paints, plus rays and a spark. The names must match those that `chest` in `skeletons.ts`
 * composes.
 */
import { chest, openBox, openLid } from '../../../kit/chest';
import { CANDY, type Candy } from '../../../kit/colours';
import { picture } from '../../../kit/draw';
import { rays, spark } from '../../../kit/sparkles';

const PAINTS: (Candy | undefined)[] = [undefined, CANDY.green, CANDY.blue, CANDY.red, CANDY.purple];

/** All that the skeleton of the five chests shows. */
export function chestPictures(scale: number): Record<string, string> {
  // Scale changes the picture's size, not the part of the drawing it shows: at 2, a closed chest
  // is 220 by 200 but still spans -55 to 55 across.
  const draw = (width: number, top: number, height: number, shapes: string) =>
    picture(width * scale, height * scale, shapes, { x: -width / 2, y: top, width, height });
  const chests = Object.fromEntries(
    PAINTS.flatMap((paint, index) => [
      [`chest${index + 1}_closed`, draw(110, -50, 100, chest(paint))],
      [`chest${index + 1}_lid`, draw(150, -70, 100, openLid(paint))],
      [`chest${index + 1}_box`, draw(110, -30, 80, openBox(paint))],
    ]),
  );
  return { ...chests, rays_png: rays(100 * scale, '#FFE9A8'), spark_png: spark(48) };
}
