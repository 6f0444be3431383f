import { CANDY } from './colours';
import { at, fade } from './draw';

const OUTLINE = 'M-42 28L-52 -20L-22 0L0 -34L22 0L52 -20L42 28Z';

/** The subscriber's crown, 122 wide. */
export function royalCrown(): string {
  const { gold, purple } = CANDY;
  const body = (paint: string) =>
    `<path d="${OUTLINE}" fill="${paint}" stroke="${paint}" stroke-width="10" stroke-linejoin="round"/>`;
  const pearl = (x: number, y: number) =>
    `<circle cx="${x}" cy="${y}" r="8" fill="${gold.face[0]}" stroke="#D98A12" stroke-width="2"/>`;
  return [
    at({ y: 5 }, body(gold.lip)),
    body(fade('#FFD94F', gold.face[1])),
    '<path d="M-41 25H41" stroke="#FFF3AE" stroke-width="4" stroke-linecap="round"/>',
    pearl(-52, -22),
    pearl(0, -36),
    pearl(52, -22),
    `<path d="M0 -6L9 5L0 16L-9 5Z" fill="${fade(...purple.face)}" stroke="${purple.lip}" stroke-width="2.5" stroke-linejoin="round"/>`,
  ].join('');
}
