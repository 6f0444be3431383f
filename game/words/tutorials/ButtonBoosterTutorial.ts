import type { Node } from '#engine';
import { addCleaner } from '../../core/cleaners';
import type { Booster } from '../../levels/boosters/Booster';
import { Boosters } from '../../levels/boosters/Boosters';
import { getMovingNode } from '../../media/runningScene';
import { Scenes } from '../../scenes/stage/Scenes';
import { TutorialScenario, TutorialStep } from '../../tutorials';
import { vandrel } from '../../vandrel';
import type { BaseButtonBooster } from '../boosters/BaseButtonBooster';
import type { OpenLetterButtonBooster } from '../boosters/OpenLetterButtonBooster';
import { WordGame } from '../WordGame';
import { WordGameSceneComponent } from '../WordGameSceneComponent';

const NAME = 'booster';
/** The button slides in first, and its price turns into "Free". */
const FORCE_DELAY_MS = 700;
const FINGER_HEIGHT_SHARE = 0.15;
const SHOWN_LETTER = 2;
/** The letter that the hand shows stays readable. */
const LETTER_GAP = 38;

const listNodes = (...nodes: (Node | undefined)[]) => nodes.filter((node) => node !== undefined);
const findButton = <B extends BaseButtonBooster>(booster: Booster) => booster.onGetView() as B | undefined;

/** Once for each booster: its first use is forced, and free. */
export function ButtonBoosterTutorial(): TutorialScenario {
  let booster: Booster;
  return new TutorialScenario(NAME, {
    // A snapshot holds neither the booster nor the choice of a letter that it has begun.
    restore: false,
    isAvailable: ButtonBoosterTutorial.chooseAvailableBooster,
    onStart() {
      booster = ButtonBoosterTutorial.chooseAvailableBooster()!;
      booster.setFreePrice();
    },
    listSteps: () => ButtonBoosterTutorial.listSteps(booster),
    onFinish() {
      booster.setRegularPrice();
      // Cut short in the choice of a letter, it would leave that focus with nothing to touch.
      WordGame.currentGame?.cancelInput();
    },
  });
}

/** One that the player reaches in the middle of a level has no button before the next. */
ButtonBoosterTutorial.chooseAvailableBooster = (): Booster | undefined => {
  if (!vandrel.environment.isGameScene() || WordGame.currentGame?.outcome) return undefined;
  return vandrel.boosters.listBoosters().find((booster) => booster.isForceAvailable() && findButton(booster));
};

ButtonBoosterTutorial.listSteps = (booster: Booster): TutorialStep[] =>
  ButtonBoosterTutorial.CUSTOM_STEPS[booster.id]?.(booster) ?? [createClickButtonStep(booster)];

ButtonBoosterTutorial.createClickButtonStep = createClickButtonStep;

ButtonBoosterTutorial.CUSTOM_STEPS = {
  [Boosters.TYPE_OPEN_LETTER]: (booster) => [
    createClickButtonStep(booster, 'executeOpenLetterBooster'),
    createChooseLetterStep(booster),
  ],
} as Record<number, (booster: Booster) => TutorialStep[]>;

/** The stages of the level move the tutorial on. */
function runStages(): void {
  WordGame.currentGame?.counter.trigger();
}

function createClickButtonStep(
  booster: Booster,
  event: 'executeBooster' | 'executeOpenLetterBooster' = 'executeBooster',
): TutorialStep {
  return new TutorialStep({
    onStart() {
      const { boosters, focusManager, tutorial } = vandrel;
      const button = findButton(booster)!;
      const zOrder = button.getLocalZOrder();
      button.setLocalZOrder(0);
      addCleaner(this, () => button.setLocalZOrder(zOrder));
      const available = boosters.listBoosters().filter((other) => other.isAvailable());
      focusManager.showControlsWhileFocused(available.map((other) => other.getControlId()));
      // At its lower edge, where the hand hides neither the picture nor "Free".
      const tap = { node: button, position: { x: button.width / 2, y: FINGER_HEIGHT_SHARE * button.height } };
      const showForce = () =>
        this.showForce(
          button,
          { ...booster.force, finger: { tap } },
          {
            importantNodes: button.getForceImportantNodes(),
            highlights: button.getForceHighlights(),
          },
        );
      const timer = setTimeout(() => this.whenFocused(NAME, showForce), FORCE_DELAY_MS);
      addCleaner(this, () => clearTimeout(timer));
      tutorial.on(event, () => this.finish(), this);
    },
    onFinish: runStages,
  });
}

function createChooseLetterStep(booster: Booster): TutorialStep {
  return new TutorialStep({
    onStart() {
      const { keypadView, boardView } = Scenes.GetSceneComponent(WordGameSceneComponent)!;
      const { magnifier, closeButton } = findButton<OpenLetterButtonBooster>(booster)!;
      const { board } = WordGame.currentGame!;
      const { letters } = keypadView;
      // In a level that was begun before, the usual one may have nothing left to open.
      const shown = [...letters.slice(SHOWN_LETTER), ...letters].find(
        ({ letter }) => board.selectLettersPositions(letter.symbol).length,
      );
      vandrel.tutorial.on('chooseLetter', () => this.finish(), this);
      this.showForce(
        shown,
        { text: 'OpenLetter.force2', finger: { delay: 1, gap: LETTER_GAP } },
        {
          actives: [keypadView],
          highlights: listNodes(keypadView, boardView, boardView.grid, getMovingNode()),
          importantNodes: listNodes(keypadView, boardView.grid, magnifier, closeButton),
        },
      );
    },
    onFinish: runStages,
  });
}
