import { picture } from '../../../kit/draw';
import { hero } from '../../../kit/hero';
import { type FrondLook, frond } from '../../../kit/palms';

const DARK = ['#0A4548', '#0E5A50', '#1B7F5C'] as const;
const MIDDLE = ['#0F5A4A', '#157A58', '#37A06B'] as const;
const LIGHT = ['#147052', '#229A66', '#5CC47A'] as const;

/** The left half of the curtain: leaves that close over the water. The right half is its mirror image. */
function half(): string {
  const leaves: string[] = [];
  const grow = (y: number, reach: number, rise: number, colours: FrondLook['colours']) => {
    const look = { width: 100, leaflets: 38, colours, droop: 0.1 };
    leaves.push(frond([-270, y + 90], [-60, y - 60 + rise / 2], [reach, y + rise], look));
  };
  // Close behind each other, so that no straight edge shows between the tips.
  for (let row = 0; row < 17; row++)
    grow(-420 + row * 52, 165 + ((row * 5) % 4) * 9, [30, -10][row % 2]!, DARK);
  for (let row = 0; row < 10; row++) {
    grow(-440 + row * 94, 150 - ((row * 7) % 5) * 14, [10, 50, -20][row % 3]!, row % 2 ? MIDDLE : LIGHT);
  }
  const water = '<rect x="-240" y="-350" width="290" height="700" fill="#0A4548"/>';
  return picture(440, 700, water + leaves.join(''), { x: -240, y: -350, width: 440, height: 700 });
}

export default {
  half_png: half(),
  curtain_hero_png: picture(330, 460, hero('happy'), { x: -180, y: -494, width: 360, height: 502 }),
};
