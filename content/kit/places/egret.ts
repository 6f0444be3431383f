import { fade } from '../draw';

/** A white heron that stands in the water, 180 wide and 250 high, its feet at 0, 0. */
export function egret(): string {
  const white = fade('#FFFFFF', '#F4FAF4@.6', '#CFE3E0');
  return [
    '<ellipse cx="4" cy="2" rx="52" ry="9" fill="#2E7A55" opacity=".35"/>',
    '<path d="M-2 0L4 -44L-2 -88M26 0L24 -46L18 -86M-2 0H-16M26 0H12" fill="none" stroke="#4A4F5C" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>',
    // Neck and head before the body, in one bend.
    `<path d="M-44 -112C-58 -140 -34 -152 -30 -172C-28 -188 -44 -194 -50 -206C-58 -224 -42 -242 -22 -238C-4 -234 0 -216 -8 -206C0 -186 -4 -170 -12 -154C-16 -144 -8 -138 4 -136C40 -134 76 -112 104 -72C72 -70 30 -66 2 -72C-24 -78 -38 -94 -44 -112Z" fill="${white}"/>`,
    '<path d="M-46 -224L-98 -208L-46 -210Z" fill="#F9B233" stroke="#F9B233" stroke-width="3" stroke-linejoin="round"/>',
    '<circle cx="-34" cy="-221" r="4.5" fill="#3C2D19"/>',
    '<path d="M-20 -236C0 -238 14 -228 26 -212" fill="none" stroke="#FFFFFF" stroke-width="6" stroke-linecap="round"/>',
    '<path d="M-8 -118C24 -122 62 -104 88 -78C56 -84 12 -84 -8 -118Z" fill="#BFD9D8" opacity=".7"/>',
  ].join('');
}
