import type { Color, Node } from '#engine';
import { throwAsync } from '../../core/errors';
import { isKnockoutGame } from '../../core/texts';
import { GameSceneComponent } from '../../levels/scene/GameSceneComponent';
import { getMovingNode } from '../../media/runningScene';
import { Scenes } from '../../scenes/stage/Scenes';
import { type ForceConfig, Forces, type ForceView, TutorialScenario, TutorialStep } from '../../tutorials';
import { COLORS } from '../../ui/styles/colors';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { Board } from '../board/Board';
import { WordGame } from '../WordGame';
import { WordGameSceneComponent } from '../WordGameSceneComponent';
import type { Keypad } from '../wheel/Keypad';

interface WordStepOptions {
  word: string | (() => string);
  pathColor: Color;
  highlights: readonly Node[];
  /** Without one the hand shows the word in silence. */
  force?: ForceConfig;
  importantNodes?: readonly Node[];
}

const STYLE = defineStyles('BoardTutorial', {
  position: { x: { align: 'right' }, y: { align: 'center', dy: 90 } },
} as const);

const TAUGHT_WORDS = 3;
/** Who has found the first two needs no more teaching. */
const NEEDED_WORDS = 2;
const RELEASE_SECONDS = 0.3;

export const BoardTutorialHelper = {
  /** Of the board's last words those that are still to be found, the last one first. */
  listTutorialWords(count: number): string[] {
    const { words, foundWordsSet } = WordGame.currentGame!.board;
    return words
      .slice(-count)
      .reverse()
      .filter((word) => !foundWordsSet.has(word));
  },

  /** The hand draws the word on the wheel, which takes no other. */
  getDiscoverWordStep({
    word,
    pathColor,
    highlights,
    force = {},
    importantNodes,
  }: WordStepOptions): TutorialStep {
    const { keypad, board } = WordGame.currentGame!;
    const { currentView, keypadView } = Scenes.GetSceneComponent(WordGameSceneComponent)!;
    const exclamationView = Scenes.GetSceneComponent(GameSceneComponent)?.exclamationView;
    const views = [currentView, getMovingNode(), exclamationView, keypadView, ...highlights];
    const options = { highlights: views.filter((view) => view !== undefined), importantNodes };
    const showWord = (step: TutorialStep, text: string) => {
      const finger = () => ({ path: keypad.findWordIndexes(text), pathColor, releaseDelay: RELEASE_SECONDS });
      if (!vandrel.forces.isAvailable(keypadView, force)) reportNoForce(keypadView, force);
      step.showForce(keypadView, { ...force, finger }, options);
      if (step.force) yieldToPlayer(step.force, keypad);
    };
    return new TutorialStep({
      onStart() {
        const { tutorial } = vandrel;
        const text = typeof word === 'function' ? word() : word;
        this.word = text;
        // The words before may have filled all its cells, and the wheel would wait for it in vain.
        if (board.foundWordsSet.has(text)) {
          this.finish();
          tutorial.startNextStep();
          return;
        }
        const finishIfFound = () => {
          if (board.foundWordsSet.has(text)) this.finish();
        };
        tutorial.on('discover_word', finishIfFound, this);
        this.whenFocused(tutorial.getActive()!.name, () => showWord(this, text));
      },
      onFinish() {
        this.force?.hideForceHints();
      },
    });
  },
};

/** The first level: the player joins its words after the hand. */
export function BoardTutorial(): TutorialScenario {
  return new TutorialScenario(TutorialScenario.BASIC_TUTORIAL_NAME, {
    isAvailable() {
      const game = WordGame.currentGame;
      if (!game) return false;
      if (!game.introPlaying) return isKnockoutGame() && !vandrel.forces.isShown(Forces.KEYPAD);
      if (!game.levelWithTutorial()) return false;
      return BoardTutorialHelper.listTutorialWords(NEEDED_WORDS).length > 0;
    },
    onStart: () => WordGame.currentGame!.keypad.hideShuffleButton(),
    listSteps: BoardTutorial.listSteps,
    onFinish: () => WordGame.currentGame?.keypad.showShuffleButton(),
  });
}

BoardTutorial.listSteps = (): TutorialStep[] => {
  const { board } = WordGame.currentGame!;
  const { boardView, currentView } = Scenes.GetSceneComponent(WordGameSceneComponent)!;
  const layers = [Board.PLACEHOLDER_LAYER, Board.LETTER_LAYER] as const;
  /** Those of the words before stay bright. */
  const cells: Node[] = [];
  return BoardTutorialHelper.listTutorialWords(TAUGHT_WORDS).map((word, index) => {
    for (const [row, column] of board.listWordIndexes(word)) {
      cells.push(...layers.flatMap((layer) => boardView.grid.getCell(row, column, layer) ?? []));
    }
    const options = { word, pathColor: COLORS.PATH_COLOR, highlights: cells };
    if (index > 0 || vandrel.forces.isShown(Forces.KEYPAD))
      return BoardTutorialHelper.getDiscoverWordStep(options);
    const isCrossword = board.gridType === 'crossword';
    return BoardTutorialHelper.getDiscoverWordStep({
      ...options,
      force: { ...Forces.KEYPAD, position: isCrossword ? STYLE.position : undefined },
      // The other words wait in their cells, too.
      importantNodes: [...cells, boardView.grid, ...(currentView && !isCrossword ? [currentView] : [])],
    });
  });
};

/** Hand and speech box wait while the player joins letters: the word may stand where the box is. */
function yieldToPlayer(view: ForceView, keypad: Keypad): void {
  keypad.on('touchBegan', () => view.setSilent(true), view);
  keypad.on('attempt', () => view.setSilent(false), view);
  keypad.on('reset', () => view.setSilent(false), view);
}

function reportNoForce(keypadView: Node, force: ForceConfig): void {
  const { forces, tutorial, user, settings } = vandrel;
  const { episode, level } = user.currentPhysicalLevel;
  const { episodeNo, levelNo } = WordGame.currentGame!.level;
  const details = [
    keypadView.running,
    `force id: ${force.id}`,
    `force is shown: ${forces.isShown(force)}`,
    `active tutorial: ${tutorial.getActive()?.name}`,
    `user level: ${episode}/${level}`,
    `game level: ${episodeNo}/${levelNo}/${settings.language}`,
  ];
  throwAsync(`Not created force for tutorial step ${details.join(', ')}`);
}
