import { fade, round } from '../draw';
import type { dice } from '../scene';
import { heightAt, type Point, smooth } from './smooth';

/** White rock that rises from the sea, with turf on it. */

type Random = ReturnType<typeof dice>;

const spot = (x: number, y: number) => `${round(x)} ${round(y)}`;

interface Cliff {
  /** The upper edge, from left to right. */
  top: readonly Point[];
  foot: number;
  /** Of a buttress. */
  step: number;
  /** How far it hangs down. */
  turf: number;
}

export function cliff({ top, foot, step, turf }: Cliff, between: Random): string {
  const [first, last] = [top[0]![0], top.at(-1)![0]];
  let shade = '';
  let strata = '';
  let hem = '';
  // One buttress after another, from right to left: the turf's hem leads back to where its upper edge began.
  for (let x = last; x > first; ) {
    const next = Math.max(first, x - step * between(0.6, 1.4));
    const width = x - next;
    const [from, middle] = [heightAt(top, x) + turf * 0.7, (x + next) / 2];
    const [reach, lean] = [width * between(0.2, 0.5), width * between(-0.1, 0.35)];
    const waist = from + (foot - from) * between(0.3, 0.6);
    shade += `M${spot(x, from)}Q${spot(x - lean, waist)} ${spot(x + lean * 0.4, foot)}H${round(x - reach - lean)}Q${spot(x - reach * 0.5 - lean, waist)} ${spot(x - reach, from)}Z`;
    const layer = from + (foot - from) * between(0.25, 0.85);
    strata += `M${spot(x - width * 0.9, layer)}q${round(width * 0.3)} ${round(step * 0.07)} ${round(width * between(0.4, 0.7))} 0`;
    hem += `Q${spot(middle, heightAt(top, middle) + turf * between(1.2, 2.3))} ${spot(next, heightAt(top, next) + (next > first ? turf * 0.8 : 0))}`;
    x = next;
  }
  const [start, end] = [top[0]!, top.at(-1)!];
  const face = `${smooth(top)}Q${spot(last, (end[1] + foot) / 2)} ${spot(last + step * 0.4, foot)}H${round(first - step * 0.4)}Q${spot(first, (start[1] + foot) / 2)} ${spot(...start)}Z`;
  return [
    `<path d="${face}" fill="${fade('#FFFFFF', '#FBFCF8@.5', '#D3E6EE')}"/>`,
    `<path d="${shade}" fill="${fade('#9CC3DC/.75', '#86B4D3/.6')}"/>`,
    `<path d="${strata}" fill="none" stroke="#8FB9D6" stroke-width="${round(step / 16)}" stroke-linecap="round" opacity=".5"/>`,
    `<path d="${smooth(top)}${hem}Z" fill="${fade('#B7E37E', '#5FB868')}"/>`,
  ].join('');
}

/** Foam and the pale water over the rocks before a cliff. */
export function surf(from: number, to: number, foot: number, size: number): string {
  const wave = (dy: number, swell: number) => {
    const step = (to - from) / Math.max(2, Math.round((to - from) / (size * 9)));
    let path = `M${round(from - size * 2)} ${round(foot - 2)}`;
    for (let x = from; x < to; x += step) path += `q${round(step / 2)} ${round(swell + dy)} ${round(step)} 0`;
    return `${path}V${round(foot - 4)}Z`;
  };
  return [
    `<path d="${wave(size * 2.2, size)}" fill="#7FE0E0" opacity=".6"/>`,
    `<path d="${wave(size, size * 0.6)}" fill="#FFFFFF"/>`,
  ].join('');
}
