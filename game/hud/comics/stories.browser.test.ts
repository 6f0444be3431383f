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
      const persons = [0, 1].map((side) => layout.persons[side]);
      return {
        ids: persons.map((person) => person?.instanceId),
        persons: persons.map(
          (person) =>
            person && `${person.isActive ? 'speaks' : 'listens'} ${person.getCurrentAnimationName()}`,
        ),
        hasPicture: Boolean(layout.picture),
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
