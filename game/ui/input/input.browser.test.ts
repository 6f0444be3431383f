/*
 * Drives the input code in a real browser page: touches go in through the DevTools protocol or the
 * page's touchscreen, and call-backs inside the page push words into a global `log` that the tests
 * read back. One page serves all the tests, so the log and the scene are emptied after each. The
 * mapping from scene to page is measured once, for the upright window. The test that turns the
 * game therefore stands last and taps in page coordinates, since it leaves the window and the
 * orientation changed.
 */
import type { CDPSession } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { closeBrowser, type ModulePage, openModule } from '../../../tests/browser';
import type { ToolkitPage } from '../testing/toolkitPage';

declare const toolkit: ToolkitPage;
declare const ready: Promise<void>;
/** What the gestures of the page noted down. */
declare const log: string[];

let module: ModulePage;
let fingers: CDPSession;
/** CSS pixels of a place in the scene. */
let toPage: (x: number, y: number) => { x: number; y: number };

beforeAll(async () => {
  const options = { before: ['engine/page.ts'], width: 414, height: 736, deviceScaleFactor: 2 };
  module = await openModule('game/ui/testing/toolkitPage.ts', options);
  fingers = await module.page.context().newCDPSession(module.page);
  const { k, left, bottom } = await module.page.evaluate(async () => {
    await ready;
    const { scene, vandrel } = toolkit;
    // The page's call-backs reach `log` by name as a global; the declaration above only gives it a
    // type here.
    Object.assign(globalThis, { log: [] });
    const { scale, devicePixelRatio } = vandrel.resolution;
    const canvas = vandrel.getCanvas().getBoundingClientRect();
    // CSS pixels for one scene unit: `scale` counts device pixels, so the pixel ratio is divided
    // out.
    const unit = scale / devicePixelRatio;
    return { k: unit, left: canvas.left + scene.x * unit, bottom: canvas.bottom - scene.y * unit };
  });
  // The scene's y grows upwards and the page's downwards, hence the subtraction from the bottom
  // edge.
  toPage = (x, y) => ({ x: left + x * k, y: bottom - y * k });
});

afterEach(async () => {
  await module.page.evaluate(() => {
    log.length = 0;
    const { scene } = toolkit;
    // Removing a child changes the list, so the loop walks a copy. The scene's `movingNode` has to
    // outlive the test.
    for (const child of [...scene.children]) if (child !== scene.movingNode) child.removeFromParent();
  });
});

afterAll(async () => {
  await module.close();
  await closeBrowser();
  // Checked once at the end, so an error that the page gathered during any test fails the run.
  expect(module.errors).toEqual([]);
});

async function touch(type: 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel', x = 0, y = 0) {
  // The protocol wants an empty list of points when the finger lifts or is cancelled.
  const isGone = type === 'touchEnd' || type === 'touchCancel';
  await fingers.send('Input.dispatchTouchEvent', { type, touchPoints: isGone ? [] : [toPage(x, y)] });
}

/**
 * Gives a copy of the log as it is at that moment; later entries need another call.
 */
const heard = () => module.page.evaluate(() => log);

test('a tap reaches the node on top, and the next frame shows the answer', async () => {
  const { page } = module;
  await page.evaluate(() => {
    const { addBox, director, readPixel, vandrel } = toolkit;
    const red = { r: 255, g: 0, b: 0 };
    const green = { r: 0, g: 255, b: 0 };
    addBox(300, 600, 200, red, { onClick: () => log.push('below') });
    const top = addBox(350, 650, 200, red, {
      onPressed: () => {
        top.setColor(green);
        log.push(`pressed in frame ${director.frameCount - seen}`);
        return false;
      },
    });
    // The drawing method is wrapped so that the pixel is read right after its frame is drawn,
    // before anything else can run.
    const draw = director.drawScene;
    let seen = 0;
    let wasGreen = false;
    // Frames are counted from the pointer event, so the expected numbers don't depend on how long
    // the page has been running.
    vandrel.inputDispatcher.on('pointerdown', () => {
      seen = director.frameCount;
    });
    director.drawScene = () => {
      draw.call(director);
      const isGreen = readPixel(350, 650)[1] === 255;
      if (isGreen && !wasGreen) log.push(`green in frame ${director.frameCount - seen}`);
      // Once set it stays set, so only the first green frame is logged. An entry for each frame
      // would carry the log past the length of 2 that the test waits for.
      wasGreen ||= isGreen;
    };
  });
  const place = toPage(350, 650);
  await page.touchscreen.tap(place.x, place.y);
  await page.waitForFunction(() => log.length === 2);
  expect(await heard()).toEqual(['pressed in frame 0', 'green in frame 1']);
  // The lower box spans 200 to 400 across and 500 to 700 up, while the upper one starts at 250 and
  // 550, so this place meets only the lower box.
  const lower = toPage(210, 510);
  await page.touchscreen.tap(lower.x, lower.y);
  expect((await heard())[2]).toBe('below');
});

test('a finger crosses a wheel of letters', async () => {
  const letters: [string, number, number][] = [
    ['t', 300, 500],
    ['e', 450, 350],
    ['a', 150, 350],
  ];
  await module.page.evaluate((places) => {
    const { addBox } = toolkit;
    const boxes = places.map(([, x, y]) => addBox(x, y, 90, { r: 255, g: 240, b: 200 }));
    const join = (at: { x: number; y: number }) => {
      // 45 is half a letter's side. The stop at (375, 425) is about 106 away from both "t" and "e"
      // and so adds nothing.
      const letter = places.find(([, x, y]) => Math.hypot(x - at.x, y - at.y) < 45)?.[0];
      if (letter && !log.includes(letter)) log.push(letter);
    };
    const wheel = addBox(
      300,
      400,
      450,
      { r: 15, g: 84, b: 104 },
      {
        instantDrag: true,
        onDragMoveNotThrottled: (finger) => {
          // The letters' places are given in the coordinates of their parent, so the finger is
          // converted to those before distances are compared.
          join(boxes[0]!.parent!.convertToNodeSpace(finger.getLocation()));
        },
        onDragEnd: () => log.push('word'),
      },
    );
    // The wheel is added after the letters and would cover them without the lower order.
    wheel.setLocalZOrder(-1);
  }, letters);
  await touch('touchStart', 300, 500);
  for (const [x, y] of [
    [375, 425],
    [450, 350],
    [300, 350],
    [150, 350],
  ]) {
    await touch('touchMove', x, y);
  }
  await touch('touchEnd');
  // The first move already ends outside "t", so that letter can only come from the place where the
  // finger went down.
  expect(await heard()).toEqual(['t', 'e', 'a', 'word']);
});

test('a touch that the page loses clicks nothing, and the next one does', async () => {
  await module.page.evaluate(() => {
    const { addBox } = toolkit;
    addBox(
      300,
      600,
      300,
      { r: 53, g: 165, b: 54 },
      {
        onClick: () => log.push('bought'),
        onStateReleased: () => log.push('released'),
      },
    );
  });
  await touch('touchStart', 300, 600);
  await touch('touchCancel');
  await touch('touchStart', 300, 600);
  // A call comes in.
  await module.page.evaluate(() => window.dispatchEvent(new Event('blur')));
  await touch('touchEnd');
  // Each lost touch releases the node once. The `touchEnd` that follows the blur adds neither a
  // second release nor a click.
  expect(await heard()).toEqual(['released', 'released']);
  await touch('touchStart', 300, 600);
  await touch('touchEnd');
  // In a whole tap the release is heard before the click.
  expect(await heard()).toEqual(['released', 'released', 'released', 'bought']);
});

test('on a phone held sideways an upright game is turned, and a tap still hits what the finger meant', async () => {
  const { page } = module;
  await page.addStyleTag({
    content:
      '#GameContainer { position: fixed } .rotate-container { transform: rotate(-90deg); transform-origin: 0 0 }',
  });
  await page.evaluate(() => {
    connector.info.isMobile = true;
    toolkit.vandrel.config.orientation = 'vertical';
  });
  await page.setViewportSize({ width: 736, height: 414 });
  // The new layout need not be there as soon as the window has its size, so the test waits before
  // it adds and measures.
  await page.waitForFunction(() => toolkit.vandrel.resolution.isRotated);
  const layout = await page.evaluate(() => {
    const { addBox, vandrel } = toolkit;
    addBox(100, 1200, 150, { r: 255, g: 0, b: 0 }, { onClick: () => log.push('upper left') });
    const { left, top, width, height } = vandrel.getCanvas().getBoundingClientRect();
    return { mode: vandrel.resolution.mode, canvas: [left, top, width, height] };
  });
  expect(layout).toEqual({ mode: 0, canvas: [0, 0, 737, 415] });
  // The game's upper left corner is the page's lower left one.
  await page.touchscreen.tap(60, 380);
  // In the turned game, distance from the page's left edge becomes distance from the game's top,
  // and distance from the page's bottom becomes distance from the game's left. A tap at (60, 380)
  // is thus near the upper left box.
  expect(await heard()).toEqual(['upper left']);
});
