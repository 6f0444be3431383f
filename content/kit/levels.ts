import { chest } from './chest';
import { at, fade, glow, plate } from './draw';
import { slab } from './slab';

/** The map's level buttons. Each leaves its middle free for the number. */

export type Stage = 'past' | 'current' | 'future';

interface Look {
  face: readonly [string, string];
  lip: string;
  /** Behind the number: top and the rest; nothing on levels to come. */
  middle?: readonly [string, string];
}

const LOOKS: Record<Stage, Look> = {
  past: { face: ['#8BE07A', '#37AE55'], lip: '#176236', middle: ['#176236', '#14713D'] },
  current: { face: ['#FFFBE0', '#FFD75A'], lip: '#C9780E', middle: ['#C9780E', '#B9480C'] },
  future: { face: ['#FFFFFF', '#FBF7EE'], lip: '#BFAE8E' },
};
const HARD_PAST: Look = { face: ['#D49BF2', '#9A49C6'], lip: '#561C78', middle: ['#561C78', '#6B2394'] };

function disc({ face, lip, middle }: Look, size: number, hole: number): string {
  const quiet = middle ? {} : { line: 0.5, gloss: 0.2 };
  return [
    slab({ width: size, height: size - 6, radius: size / 2 }, { face, lip, ...quiet }),
    middle && `<circle cy="1.5" r="${hole}" fill="#FFFFFF" opacity=".45"/>`,
    middle && `<circle r="${hole}" fill="${fade(middle[0], `${middle[1]}@.3`, middle[1])}"/>`,
  ]
    .filter(Boolean)
    .join('');
}

export function levelDisc(stage: Stage): string {
  return stage === 'current' ? disc(LOOKS.current, 124, 45) : disc(LOOKS[stage], 106, 40);
}

/** Spikes tell a hard level also to those who do not see its violet. */
export function hardLevel(stage: Stage): string {
  const paint = stage === 'future' ? '#A45ACB' : '#7A2CA6';
  const spikes = Array.from({ length: 10 }, (_, index) =>
    at(
      { turn: 18 + index * 36 },
      `<path d="M-15 -46L0 -69L15 -46Z" fill="${paint}" stroke="${paint}" stroke-width="6" stroke-linejoin="round"/>`,
    ),
  );
  const look = stage === 'past' ? HARD_PAST : LOOKS[stage];
  const size = stage === 'current' ? 102 : 94;
  return `${spikes.join('')}<circle cy="1" r="55" fill="${paint}"/>${disc(look, size, 34)}`;
}

const PLATES: Record<Stage, readonly [face: string, edge: string]> = {
  past: ['#14713D', '#8BE07A'],
  current: ['#B9480C', '#FFE27A'],
  future: ['#FFFDF4', '#E1CFA8'],
};

/** The number stands on a plate at the foot of the chest (`bonusDy` of `LevelView`). */
export function bonusLevel(stage: Stage): string {
  const [face, edge] = PLATES[stage];
  const size = stage === 'current' ? 1.3 : 1.14;
  const tick =
    stage === 'past'
      ? at(
          { x: 48, y: -52 },
          '<circle r="19" fill="#FFFFFF"/><circle r="15.5" fill="#14713D"/>',
          '<path d="M-7 0L-2 5.5L7.5 -5.5" fill="none" stroke="#FFFFFF" stroke-width="4.6" stroke-linecap="round" stroke-linejoin="round"/>',
        )
      : '';
  return [
    '<ellipse cy="36" rx="56" ry="10" fill="#3C2D19" opacity=".3"/>',
    at({ y: -10, scale: size }, chest()),
    plate(0, 38, 84, 44, 22, `fill="${face}" stroke="${edge}" stroke-width="4"`),
    tick,
  ].join('');
}

/** Breathes behind the level that is played next. */
export function levelGlow(): string {
  return `<circle r="84" fill="${glow('#FFF6B8', '#FFE680/.9@.6', '#FFE680/0')}"/>`;
}
