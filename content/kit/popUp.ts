import type { Motion } from '../../tools/packer/skeleton';

/** How the round window and Penna in it come and go, by the names that the speech box asks for. */
export function popUps(bone: string, late = 0): Record<string, Record<string, Motion>> {
  const show = (seconds: number): Record<string, Motion> => ({
    [bone]: {
      scale: [[0, 0], ...(late ? ([[late, 0]] as const) : []), [late + seconds, 1, 'overshoot']],
    },
  });
  const hide = (seconds: number): Record<string, Motion> => ({
    [bone]: {
      scale: [
        [0, 1],
        [seconds, 0, 'in'],
      ],
    },
  });
  return {
    minimal_showup: show(0.35),
    minimal_short_showup: show(0.2),
    minimal_hide: hide(0.2),
    minimal_short_hide: hide(0.12),
  };
}
