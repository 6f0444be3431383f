import { fade, round } from '../draw';
import { dice, type SceneLayout } from '../scene';
import { heightAt, type Point, smooth } from './smooth';
import { tuft } from './tuft';

/** What lies before the far rim of a field: open water, then young rice in rows. */
const FIELDS = [
  { paint: ['#9BDDE6', '#74C6DC', '#5FB8D4'] },
  { paint: ['#BDEBDC', '#A2E0C6', '#8AD3AE'], rice: '#5BA556' },
  { paint: ['#A9D97E', '#7FC06A', '#55A260'], rice: '#3F8C52' },
] as const;

function glint(x: number, y: number, length: number): string {
  return `M${round(x + length)} ${round(y - 20)}h${round(length)}`;
}

/** The fields at one's feet, each a step lower than the next. Of every far rim `rims` has some heights, from left to right. */
export function paddies({ width, height }: SceneLayout, rims: readonly (readonly number[])[]): string {
  const between = dice(3);
  return rims
    .map((heights, index) => {
      const { paint, rice } = { rice: undefined, ...FIELDS[index]! };
      const rim = heights.map((y, place): Point => [-20 + ((width + 40) * place) / (heights.length - 1), y]);
      const bottom = Math.max(...(rims[index + 1] ?? [height]));
      let growth = '';
      for (let row = 0, y = Math.min(...heights) + 70; y < bottom + 20; row++, y += 38 + row * 6) {
        for (let x = (row % 2) * 40 - 20; x < width + 20; x += 74 + row * 6) {
          const foot = y + 12 * Math.sin(x / 170 + 1) + between(-3, 3);
          if (foot < heightAt(rim, x) + 50) continue;
          growth += rice ? tuft(x, foot, 13 + row * 2.4) : glint(x, foot, between(60, 130));
        }
      }
      const edge = smooth(rim);
      return [
        `<path d="${edge}V${bottom + 20}H-20Z" fill="${fade(...paint)}"/>`,
        `<path d="${growth}" fill="none" stroke="${rice ?? '#FFFFFF'}" stroke-width="5" stroke-linecap="round" opacity="${rice ? 0.5 : 0.3}"/>`,
        `<path d="${edge}" fill="none" stroke="#3D8F5A" stroke-width="32" transform="translate(0 7)"/>`,
        `<path d="${edge}" fill="none" stroke="#74BF5C" stroke-width="24"/>`,
        `<path d="${edge}" fill="none" stroke="#CDEB90" stroke-width="7" transform="translate(0 -8)"/>`,
      ].join('');
    })
    .join('');
}
