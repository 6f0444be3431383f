import { stagedPrize } from '../../../kit/prize';

export const STAGE = { width: 548, height: 340 };

/** A wreath waits on the beach for the badge of the new league. */
export const badgeOnStage = (league: number) =>
  stagedPrize(
    {
      stage: 'beach_png',
      size: STAGE,
      prize: `league_badge_${league}`,
      foot: -100,
      rise: 112,
      back: {
        wreathLeft: { picture: 'wreath_png', at: [-88, 6], scale: [-1, 1] },
        wreathRight: { picture: 'wreath_png', at: [88, 6] },
      },
      front: { bow: { picture: 'bow_png', at: [0, -112] } },
    },
    'open',
  );
