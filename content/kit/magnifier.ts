/*
 * Draws a magnifying glass as SVG text, either solid with a letter A on it or with a see-through
 * pane; handle and highlight are the same in both.
 */
import { at, fade } from './draw';

/**
 * Opens a letter: 80 wide and high, its middle at 0, 0 and the middle of its glass at -7, -7. What it hovers over
 * shows through the `clear` one.
 */
export function magnifier({ clear = false } = {}): string {
  // A solid disc as the dark edge would show through the pane, so the clear one has rings instead.
  // Radius 26 with half of the 6 wide stroke reaches 29, the same outer size as the solid glass.
  const glass = clear
    ? [
        `<circle cx="-7" cy="-7" r="26" fill="${fade('#DDF6FF/.45', '#5CC4F5/.28')}"/>`,
        '<circle cx="-7" cy="-5.5" r="26" fill="none" stroke="#175A9E" stroke-width="6"/>',
        `<circle cx="-7" cy="-7" r="26" fill="none" stroke="${fade('#DDF6FF', '#5CC4F5')}" stroke-width="6"/>`,
      ]
    : [
        '<circle cx="-7" cy="-4" r="29" fill="#175A9E"/>',
        `<circle cx="-7" cy="-7" r="29" fill="${fade('#DDF6FF', '#5CC4F5')}"/>`,
        `<circle cx="-7" cy="-7" r="23.5" fill="${fade('#2E9BD6', '#7FDDF5')}"/>`,
        '<path d="M-17 5L-7 -19L3 5M-13.5 -2.5H-0.5" fill="none" stroke="#FFFFFF" stroke-width="6.5" stroke-linecap="round" stroke-linejoin="round"/>',
      ];
  // The handle comes first so that the glass covers its start. That start lies about 26 from the
  // glass's middle, under the ring from 23 to 29, and so stays out of the clear pane.
  return [
    at(
      { x: 9, y: 11, turn: -45 },
      '<rect x="-7" y="8" width="14" height="34" rx="7" fill="#4A1C6B"/>',
      `<rect x="-7" y="6" width="14" height="33" rx="7" fill="${fade('#A65BD6', '#6E2B98')}"/>`,
      '<rect x="-5" y="2" width="10" height="10" rx="3" fill="#F6C35A"/>',
    ),
    ...glass,
    '<path d="M-26 -14A20 20 0 0 1 -15 -25" fill="none" stroke="#FFFFFF" stroke-width="4" stroke-linecap="round" opacity=".9"/>',
  ].join('');
}
