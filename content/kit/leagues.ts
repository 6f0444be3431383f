import { CANDY, type Candy } from './colours';
import { at, fade, picture } from './draw';
import { type BOARDS, boardSkeleton } from './missionBoard';

/** Sand, shell, coral, jade, pearl, silver, gold. */
export const LEAGUE_COLOURS: readonly Candy[] = [
  { face: ['#F6E3B4', '#D6B273'], lip: '#97713A' },
  { face: ['#FFE3E6', '#F5A3B8'], lip: '#B85F7E' },
  CANDY.red,
  { face: ['#8FE8B8', '#22A372'], lip: '#136A4C' },
  { face: ['#FFFFFF', '#D5C2F2'], lip: '#8A6FC0' },
  { face: ['#F0F5FC', '#A3B2CA'], lip: '#5F6E8A' },
  CANDY.gold,
];

const SHIELD = 'M0 -44Q20 -35 38 -35V2Q38 30 0 45Q-38 30 -38 2V-35Q-20 -35 0 -44Z';
const RIB = 'M0 0L-6 -30A7 7 0 0 1 6 -30Z';

/** A shield with a scallop, and under it one pearl more in each league. */
export function leagueBadge(league: number, size: number): string {
  const { face, lip } = LEAGUE_COLOURS[league]!;
  const edge = `stroke="${lip}" stroke-linejoin="round"`;
  const ribs = [-48, 48, -24, 24, 0].map((turn) =>
    at({ turn }, `<path d="${RIB}" fill="#FFFDF4" ${edge} stroke-width="1.6"/>`),
  );
  const pearls = Array.from({ length: league + 1 }, (_, index) =>
    at(
      { y: -6, turn: 15 * (index - league / 2) },
      `<circle cy="33" r="3.4" fill="#FFFFFF" ${edge} stroke-width="1.2"/>`,
    ),
  );
  const shapes = [
    at({ y: 2 }, `<path d="${SHIELD}" fill="${lip}" ${edge} stroke-width="6"/>`),
    `<path d="${SHIELD}" fill="${fade(...face)}" ${edge} stroke-width="3"/>`,
    at(
      { scale: 0.92 },
      `<path d="${SHIELD}" fill="none" stroke="${fade('#FFFFFF/.95', '#FFFFFF/.2')}" stroke-width="2.5" stroke-linejoin="round"/>`,
    ),
    // The field is sunk: dark at its top.
    at(
      { scale: 0.78 },
      `<path d="${SHIELD}" fill="${fade(face[1], face[0])}" stroke="${fade(`${lip}/.75`, `${lip}/.2`)}" stroke-width="2"/>`,
    ),
    at(
      { y: 8, scale: 0.92 },
      `<path d="M-9 6L0 -8L9 6Z" fill="#FFFDF4" ${edge} stroke-width="1.6"/>`,
      ...ribs,
    ),
    ...pearls,
  ];
  return picture(size, size, shapes.join(''), { x: -51, y: -50, width: 102, height: 102 });
}

/** The board of the races, with the league's badge between two arrows in place of the time. */
export function leaderBoard(board: (typeof BOARDS)['wide'], boardKey: string) {
  const y = board.height / 2 - 124;
  return boardSkeleton(board, boardKey, {
    // No help stands beside it here.
    slot_title: { at: [0, board.height / 2 - 10], size: [440, 80] },
    slot_badge: { at: [0, y], size: [88, 88] },
    slot_arrow_left: { at: [-150, y], size: [130, 90] },
    slot_arrow_right: { at: [150, y], size: [130, 90] },
  });
}
