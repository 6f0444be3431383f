import { expect } from 'vitest';
import { play } from '../../../tests/game';

play(
  'the tap that opens a sheet does not press the button that comes below the finger',
  {},
  async (player) => {
    const { page } = player;
    await player.isFree();
    const button = page.locator('#phoneSheets button');
    const show = () => {
      const film = { look: 'video', title: 'Film', buttons: { close: 'Close early' } } as const;
      phone.sheets.show(film, (name) => {
        document.body.dataset.pressed = name;
      });
    };
    const readPressed = () => page.getAttribute('body', 'data-pressed');
    await page.evaluate(show);
    const { x, y, width, height } = (await button.boundingBox())!;
    const tap = () => page.touchscreen.tap(x + width / 2, y + height / 2);
    await tap();
    expect(await readPressed()).toBe('close');

    await page.evaluate(
      `delete document.body.dataset.pressed; addEventListener('touchend', ${show}, { once: true })`,
    );
    await tap();
    await button.waitFor();
    expect(await readPressed()).toBeNull();
    await tap();
    expect(await readPressed()).toBe('close');
  },
);
