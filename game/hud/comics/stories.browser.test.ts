import { expect } from 'vitest';
import type { DialogueViewHorizontal } from '../../../content/bundles/hud/dialogue_view/DialogueViewHorizontal';
import { play } from '../../../tests/game';
import { goesTo } from '../../../tests/goesTo';
import type { DialogueView } from '../persons/DialogueView';

const [FIRST, SECOND, THIRD] = [
  'RestartWindow.Server.Title',
  'RestartWindow.Retry',
  'RestartWindow.Server.Description',
];

play('a dialogue goes on by taps, and keeps a person who stays', { level: 4 }, async (player) => {
  const { page } = player;
  await player.isFree();
  await page.evaluate(
    (texts) => {
      const stages = [
        { text: texts[0], person2: 'hero' },
        { text: texts[1], person: { role: 'hero', emotion: 'happy' }, image: 'icon_error' },
        { text: texts[2], person: { role: 'hero', orientation: 'right' }, image: 'missing' },
      ];
      const dialogue = new vandrel.Dialogue(stages, {
        autoScroll: 0,
        showUp: true,
        imageBundle: 'dev_buttons',
      });
      vandrel.focusManager.showWindow({ focus: 'story' }, () => new vandrel.DialogueView(dialogue));
    },
    [FIRST, SECOND, THIRD],
  );

  const waitsAt = async (stage: number) => {
    const handle = await page.waitForFunction((wanted) => {
      const view = vandrel.focusManager.currentWindow() as DialogueView | undefined;
      const layout = view?.activeContent as DialogueViewHorizontal | undefined;
      if (!layout?.shown || layout.typing || view!.dialogue.stage !== wanted) return false;
      const persons = [layout.leftPersonView, layout.rightPersonView];
      return {
        ids: persons.map((person) => person?.instanceId),
        persons: persons.map(
          (person) =>
            person && `${person.isActive ? 'speaks' : 'listens'} ${person.getCurrentAnimationName()}`,
        ),
        hasPicture: Boolean(layout.image),
      };
    }, stage);
    return (await handle.jsonValue()) as { ids: unknown[]; persons: unknown[]; hasPicture: boolean };
  };
  const tap = () => page.touchscreen.tap(100, 300);

  const first = await waitsAt(0);
  expect(first).toMatchObject({ persons: ['speaks idle', 'listens idle'], hasPicture: false });
  await tap();
  expect(await waitsAt(1)).toEqual({
    ids: [first.ids[0], undefined],
    persons: ['speaks happy', undefined],
    hasPicture: true,
  });
  await tap();
  expect(await waitsAt(2)).toMatchObject({ persons: [undefined, 'speaks idle'], hasPicture: false });
  // It does not close by itself.
  await tap();
  await player.turns('wide');
  await waitsAt(2);
  await player.taps('skipButton');
  await player.isFree();

  // Closed before its bundles have come.
  await page.evaluate((text) => {
    const dialogue = new vandrel.Dialogue({ text }, { showUp: true });
    const action = (next: () => void) => {
      dialogue.once('afterClose', next);
      new vandrel.DialogueView(dialogue).closeByHardwareBackButton();
    };
    vandrel.focusManager.display({ focus: 'story', action });
  }, FIRST);
  await player.isFree();

  // It may come from below; and a turn of the screen, while a speaker is still outside, must not cost her the name plate.
  const seen = await page.evaluate(async (text) => {
    const { Dialogue, DialogueView, bundleLoader, focusManager, styles } = vandrel;
    await new Promise<void>((onSuccess) => bundleLoader.loadBundles(['dialogue_view'], { onSuccess }));
    Object.assign(styles.DialogueViewHorizontal as object, { opening: 'fromBelow' });
    const stages = [{ text }, { text, person: { role: 'hero', orientation: 'right' } }];
    const dialogue = new Dialogue(stages, { autoScroll: 0, showUp: true });
    let startsBelow = false;
    // By then the view listens too, and hears of the opening first.
    dialogue.once('changedStage', () =>
      dialogue.once('showUp', () => {
        startsBelow = getLayout().content.y < 0;
      }),
    );
    focusManager.showWindow({ focus: 'story' }, () => new DialogueView(dialogue));
    const view = focusManager.currentWindow() as DialogueView;
    const getLayout = () => view.activeContent as DialogueViewHorizontal;
    while (!getLayout()?.shown) await new Promise(requestAnimationFrame);
    dialogue.next();
    const { title } = getLayout().rightPersonView!;
    const whileOutside = title.visible;
    vandrel.resolution.resizeScene();
    return { startsBelow, isNamed: [whileOutside, title.visible] };
  }, FIRST);
  expect(seen).toEqual({ startsBelow: true, isNamed: [false, true] });
  await player.taps('skipButton');
  await player.isFree();
});

play('a new player hears the opening story before the first level', { level: 4 }, async (player) => {
  const { page } = player;
  await player.isFree();
  await page.evaluate((text) => {
    const { COMICSES, Plot, bundles, focusManager } = vandrel;
    const json = bundles.person_hero!.jsons.hero_json!;
    COMICSES.begin = {
      json,
      bundles: ['persons_main'],
      stages: [{ idleAnimation: 'idle' }],
      dialogue: [{ text }],
    };
    focusManager.display({ focus: 'story', action: (next) => void Plot.onFirstInit(next) });
  }, FIRST);
  const isComics = () => Boolean(vandrel.Scenes.GetSceneComponent(vandrel.ComicsSceneComponent)?.dialogue);
  await player.waitFor('the comics', isComics, null);
  await player.waitFor('the level', () => vandrel.environment.isGameScene(), null);
  await player.isFree();
});

play('a comics and a dialogue follow the last level of a page', { level: 15 }, async (player) => {
  const { page } = player;
  await player.isFree();
  await page.evaluate(
    (texts) => {
      const dialogue = texts.map((text) => ({ text }));
      vandrel.styles.dialogues = { finishLevel15: { dialogue } };
      vandrel.COMICSES.finishEpisode = {
        json: vandrel.bundles.person_hero!.jsons.hero_json!,
        bundles: ['persons_main'],
        stages: [
          { showAnimation: 'happy', idleAnimation: 'idle', dialogueStages: 2 },
          { idleAnimation: 'sad' },
        ],
        dialogue,
      };
    },
    [FIRST, SECOND, THIRD],
  );
  await goesTo(player, 15);
  await player.solves();
  await player.taps('Tap to continue');
  await player.waitFor(
    'the last picture',
    () =>
      vandrel.Scenes.GetSceneComponent(vandrel.ComicsSceneComponent)?.animation?.getCurrentAnimationName() ===
      'sad',
    null,
  );
  await player.waitFor(
    'the dialogue on the map',
    () =>
      vandrel.environment.isMainScene() &&
      Boolean((vandrel.focusManager.currentWindow() as DialogueView | undefined)?.shown),
    null,
  );
  await player.pressesBack();
  await goesTo(player, 16);
});
