/*
 * Drives one edit box in a running game through composed words, pasted text, keys, taps and
 * changes of the viewport. Each stage starts from the text, mode and focus that the one before has
 * left, so their order matters. The checks move from what the listener hears to the size of the
 * element, the rules for length and capitals, the password display, and how the game's frame
 * behaves while a keyboard is open.
 */
import { expect } from 'vitest';
import { play } from '../../../tests/game';
import type { EditBox } from './EditBox';

/**
 * Only types for the compiler. The functions given to `page.evaluate` run in the page, where the
 * setup below puts both names on `globalThis`.
 */
declare const box: EditBox;
declare const heard: string[];

play('what a phone’s keyboard types arrives as typed', { level: 5 }, async (player) => {
  const { page } = player;
  const keyboard = await page.context().newCDPSession(page);
  const compose = (text: string) =>
    keyboard.send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    });
  const paste = (text: string) => page.keyboard.insertText(text);
  const tapsBox = async () => {
    await player.taps('box');
    // Typing goes to whatever has the focus, so the test waits for it before it sends any text.
    await player.waitFor('types in the box', () => box.isFocused(), undefined);
  };
  const read = () => page.evaluate(() => box.getString());
  await player.sees('Level 5');
  await player.isFree();
  await page.evaluate(() => {
    const made = new vandrel.EditBox({ width: 400, height: 100 });
    const said: string[] = [];
    made.name = 'box';
    made.setPosition(375, 700);
    made.setDelegate({
      editBoxTextChanged: () => {},
      editBoxReturn: () => said.push(made.getString()),
    });
    vandrel.director.getRunningScene()!.addChild(made, 100);
    Object.assign(globalThis, { box: made, heard: said });
  });

  await tapsBox();
  await compose('ねk');
  await compose('ねこ');
  // This Enter falls inside a composition and only picks the word. If it counted as a return,
  // `heard` would get a second entry.
  await keyboard.send('Input.dispatchKeyEvent', { type: 'rawKeyDown', windowsVirtualKeyCode: 13 });
  await paste('猫');
  await paste(' bob');
  // The keyboard corrects only the case.
  await page.evaluate(() => box._edTxt!.setSelectionRange(2, 5));
  // The text is '猫 bob' at this point, with the space at index 1, so the selection from 2 to 5
  // covers just the name.
  await paste('Bob');
  await page.keyboard.press('Enter');
  expect(await page.evaluate(() => heard)).toEqual(['猫 Bob']);

  const place = await page.locator('textarea').boundingBox();
  const unit =
    page.viewportSize()!.height / (await page.evaluate(() => vandrel.resolution.getBgSize().height));
  // Dividing by the page pixels in one game unit gives game units, and a precision of -1 accepts a
  // difference below 5.
  expect(place!.width / unit).toBeCloseTo(400, -1);

  // A label shrinks what is too long for it: the next text must not inherit that.
  const sizes = await page.evaluate(() => {
    box.setFontSize(60);
    box.setString('a few words too many for such a small box');
    testFrames.paint();
    box.setBlur();
    testFrames.paint();
    box.setString('short');
    return [box._edTxt!.style.fontSize, box._textLabel.getFontSize()];
  });
  expect(sizes).toEqual(['60px', 60]);

  await page.evaluate(() => {
    box.setString('');
    box.setMaxLength(15);
    box.setInputMode(vandrel.EDITBOX_INPUT_MODE_SINGLELINE);
  });
  expect(await page.evaluate(() => box._edTxt!.style.textTransform)).toBe('none');
  await page.evaluate(() => box.setInputFlag(vandrel.EDITBOX_INPUT_FLAG_INITIAL_CAPS_WORD));
  await tapsBox();
  // 'hello big world' has exactly 15 characters, so the rest is cut off.
  await paste('hello big world and more');
  expect(await read()).toBe('Hello Big World');
  await page.evaluate(() => box.setString('A family of 👩‍👧'));
  // The words and their last space take 12 places and the joined emoji 5 more. It would pass the
  // limit of 15, and it is dropped whole rather than broken apart.
  expect(await read()).toBe('A Family Of ');

  await page.evaluate(() => {
    box.setInputMode(vandrel.EDITBOX_INPUT_MODE_ANY);
    box.setInputFlag(vandrel.EDITBOX_INPUT_FLAG_PASSWORD);
    box.setString('abc');
  });
  expect(await page.evaluate(() => [box._edTxt!.type, box._textLabel.getString()])).toEqual([
    'password',
    '●●●',
  ]);

  // The player taps the element itself, and the keyboard takes half of the screen.
  await page.evaluate(() => {
    box.setBlur();
    box.stayOnTop(true);
    box.setPosition(375, 100);
  });
  const screen = page.viewportSize()!;
  await player.taps('box');
  await page.setViewportSize({ ...screen, height: 300 });
  const findEnd = async () => {
    const { y, height } = (await page.locator('#GameContainer input').boundingBox())!;
    return y + height;
  };
  await expect.poll(findEnd).toBeLessThan(300);
  // The keyboard makes the page shorter, but the game must keep the height it had before.
  expect(await page.evaluate(() => vandrel.resolution.frameHeight)).toBe(screen.height);
  // The phone's back key closes the keyboard, and the box keeps the focus.
  await page.setViewportSize(screen);
  const followsFrame = () => page.evaluate(() => vandrel.resolution.followsFrame);
  await expect.poll(followsFrame).toBe(true);
  await player.taps('box');
  await expect.poll(followsFrame).toBe(false);
  await player.turns('wide');
  await player.turns('upright');

  // A keyboard that closes before it has slid in moves nothing.
  const hasJumped = await page.evaluate(async () => {
    const until = async (is: () => boolean) => {
      while (!is()) await new Promise(requestAnimationFrame);
    };
    box.setBlur();
    // The end of the earlier editing has to be over first, or the observer would record its
    // changes as well.
    await until(() => vandrel.resolution.followsFrame);
    const container = document.getElementById('GameContainer')!;
    let isMoved = false;
    const observer = new MutationObserver(() => {
      isMoved ||= Boolean(container.style.marginTop);
    });
    observer.observe(container, { attributeFilter: ['style'] });
    box.setFocus();
    box.setBlur();
    await until(() => vandrel.resolution.followsFrame);
    return isMoved;
  });
  expect(hasJumped).toBe(false);

  await page.evaluate(() => box.removeFromParent());
  // Looks for both kinds of element, since the mode decides which one a box uses.
  expect(await page.locator('#GameContainer input, #GameContainer textarea').count()).toBe(0);
  expect(await page.evaluate(() => vandrel.resolution.followsFrame)).toBe(true);
});
