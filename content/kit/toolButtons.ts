import { picture, plate } from './draw';

/** Plain on purpose: nobody shall take a developer's button for one of the game. */
export function toolButton(width: number, face: string, sign = ''): string {
  return picture(
    width,
    64,
    plate(0, 0, width - 4, 60, 10, `fill="${face}" stroke="#53616A" stroke-width="2"`) + sign,
  );
}

export function toolButtons(face: string, pressed: string): Record<string, string> {
  return {
    button: toolButton(96, face),
    button_on: toolButton(96, pressed),
    button_off: toolButton(96, '#D5D5D5'),
  };
}
