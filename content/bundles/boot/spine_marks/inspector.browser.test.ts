/*
 * Plays a level in a debug build and follows the scale inspector from flag to closed panel. One
 * evaluate call in the page sets up a hero and gathers facts about marks, vertex colours and
 * button skins, which are compared in one go. Then the player opens the panel, pins a picture,
 * opens its source, winds the preview and closes everything. Later steps rely on the panel and the
 * global marker left by the earlier ones.
 */
import { expect } from 'vitest';
import { play } from '../../../../tests/game';
import type { SpineScaleHighlight } from './SpineScaleHighlight';

/**
 * Exists in the page, not in the test's own process, so it can be used just inside evaluate
 * callbacks.
 */
declare const marker: SpineScaleHighlight;

play(
  "a debug build marks skeletons, inspects the hero, and has the tools' buttons",
  { level: 4, server: { isDebug: true }, isBlind: false },
  async (player) => {
    const { page } = player;
    await player.isFree();
    const found = await page.evaluate(async () => {
      const { Person, Spine, UI, bundles, environment, flags, resolution } = vandrel;
      await new Promise<void>((onSuccess) =>
        vandrel.bundleLoader.loadBundles(['persons_main', 'editor_buttons'], { onSuccess }),
      );
      // As in a debug build, which names the files of its pictures.
      bundles.ui!.meta.originalPaths = {
        hero_tail_png: 'content/bundles/hud/person_hero/person_hero.pictures.ts/hero_tail_png',
      };
      const hero = new Person('hero');
      hero.spine.setScale(0.7);
      hero.setPosition(300, 700);
      vandrel.Scenes.GetRunningScene()!.addChild(hero, 20);
      const isMarkedUnasked = Boolean(hero.scaleHighlight);
      flags.toggle('debugScaleHighlight');
      Object.assign(globalThis, { marker: hero.scaleHighlight });
      // Other skeletons of the map may have a mark too.
      marker.icon.name = 'heroMark';

      const skins = hero.data.skins as Record<string, object>;
      const sets = [resolution.resolutionName, 'highlocal', 'highlocal', 'highlocal'];
      // The first case has many vertices at the game's own resolution and gets no mark. At
      // 'highlocal' 399 vertices get none, 400 a green one and 2500 a red one.
      const vertexColors = [2500, 399, 400, 2500].map((vertices, index) => {
        resolution.resolutionName = sets[index];
        // A mesh has two uvs for each vertex, hence the doubled length.
        skins.heavy = { body: { mesh: { type: 'mesh', uvs: new Array(2 * vertices).fill(0) } } };
        const mark = new Spine(hero.jsonName).getChildByName('vertexMarks')?.children[0];
        return mark && [mark.color.r, mark.color.g, mark.color.b];
      });
      // The data belongs to the hero that is inspected next, so the added skin and the resolution
      // are undone.
      delete skins.heavy;
      resolution.resolutionName = sets[0];

      const isEditors = () =>
        new UI.Button({ text: 'OK' }).settings.type!.button_png === bundles.editor_buttons!.frames.button;
      // The same button is made on the map and in the editor, to show that the scene decides its
      // pictures.
      const onMap = isEditors();
      environment.scene = vandrel.Environment.SCENE_EDITOR;
      const inEditor = isEditors();
      environment.scene = vandrel.Environment.SCENE_MAIN;
      return {
        isMarkedUnasked,
        severity: marker.result.severity,
        vertexColors,
        editorSkin: [onMap, inEditor],
      };
    });
    expect(found).toEqual({
      isMarkedUnasked: false,
      severity: 3,
      vertexColors: [undefined, undefined, [70, 255, 63], [255, 0, 0]],
      editorSkin: [false, true],
    });

    await player.turns('wide');
    await player.taps('heroMark');
    await player.sees('hero_tail_png');
    await player.taps('thumbnail');
    await player.sees('Pinned');
    if (process.env.SHOTS) await page.screenshot({ path: `${process.env.SHOTS}/inspector.png` });
    // A second tap on the same thumbnail unpins it.
    await player.taps('thumbnail');
    await player.seesNoMore('Pinned');

    // The wait starts before the tap and is not awaited yet, or the new page could open unnoticed.
    const file = page.context().waitForEvent('page');
    await player.taps('fileLink');
    expect(await (await file).innerText('body')).toContain('heroPictures');
    await (await file).close();

    await player.taps('animationBack');
    await player.sees('pointing');
    await player.taps('seekBar');
    // Gives false unless the preview is paused, so the check below covers both the pause and the
    // place: a tap on the middle of the bar stands for half of the duration.
    const share = await page.evaluate(() => {
      const { isPaused, time, animation } = marker.panel!.animationPreview;
      return isPaused && time / animation!.duration;
    });
    expect(share).toBeCloseTo(0.5, 1);

    // A tap near the right edge falls outside the panel and closes it, which frees the player
    // again.
    await page.touchscreen.tap(page.viewportSize()!.width - 20, 200);
    await player.isFree();
    await page.evaluate(() => vandrel.flags.toggle('debugScaleHighlight'));
    expect(await page.evaluate(() => marker.source.scaleHighlight)).toBeUndefined();
  },
);
