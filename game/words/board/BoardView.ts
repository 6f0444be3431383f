/*
 * Shows a Board and turns its events into movement on the screen. The constructor picks a grid for
 * the board's type, hangs treasures and highlights on it and subscribes; from then on the board's
 * events drive nearly everything. Layout comes from outside: updateGrid has to run before
 * updateBackground, which reads the sizes and scale it leaves. Opened letters end up in the
 * letters map, which hiding and shaking read later. Several events bring a callback, by which the
 * sender learns that a step is over.
 */
import {
  CallFunc,
  DelayTime,
  FadeIn,
  FadeOut,
  type FrameHandle,
  MoveBy,
  type NineSliceSprite,
  Node,
  type Rect,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Spawn,
  type Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { padding, rectSubPadding } from '../../core/geometry';
import type { Timeout } from '../../core/Timeouts';
import type { Cell } from '../../levels/model/LevelEntry';
import { showUp } from '../../media/animations/appearing';
import { WideMode } from '../../media/WideMode';
import type { Reward } from '../../player/rewards/Reward';
import { createScale9Sprite, updateScale9Sprite } from '../../ui/images';
import { fitToBox } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { vandrel } from '../../vandrel';
import { type CharNode, CharView } from '../CharView';
import { regularShowUp } from '../regularShowUp';
import type { CurrentLetterView } from '../wheel/CurrentLetterView';
import { animateLastWord } from './animateLastWord';
import { animateLetterHintFly } from './animateLetterHintFly';
import { Board, type OpenLetterOptions } from './Board';
import { BOARD_STYLE, type BoardGrid } from './BoardGrid';
import { BoardHighlights } from './BoardHighlights';
import { BoardTreasures } from './BoardTreasures';
import { CrosswordGrid } from './CrosswordGrid';
import { flyLetter } from './flyLetter';
import { pulse } from './pulse';
import { WordPerlineGrid } from './WordPerlineGrid';

type Callback = () => void;

const BACKGROUND_ZORDER = -1;
const FADE_SECONDS = 0.3;
/** The letters of a word set off one after the other. */
const LETTER_DELAY = 0.045;
/**
 * Caps the delay of long words: the letter at index 4 waits 0.18 seconds, and from index 5 on,
 * where 0.225 would be due, they wait 0.2.
 */
const LONGEST_DELAY = 0.2;
/** On screens that are wider than the board, the band fades out to the sides: so long, in widths of the picture's ends. */
const FADING_ENDS = { [WideMode.SQUARE]: 3, [WideMode.HORIZONTAL]: 5.25 } as Record<number, number>;
/** The width of one such end. */
const FADING_END = 80;
/** However wide the screen is, the beach frames the band. */
const FRAMED_WIDTH = 1700;
/** The wave over a complete board ends before the board leaves. */
const WAVE_SECONDS = 0.35;

/** The crossword on the screen. Letters fly into it from the word above the wheel. */
export class BoardView extends Node {
  readonly grid: BoardGrid;
  readonly treasures: BoardTreasures;
  readonly highlights: BoardHighlights;
  readonly boardBg?: NineSliceSprite;
  /** Open letters, by cell; also those that are still on their way. */
  readonly letters = new Map<string, Node>();
  /**
   * Set while the sound was played a moment ago; until it is cleared, further letters stay quiet.
   */
  private letterSound?: Timeout;

  constructor(readonly board: Board) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    // Any type other than 'crossword' gets a row for each word.
    const Grid = board.gridType === 'crossword' ? CrosswordGrid : WordPerlineGrid;
    this.grid = new Grid(board.field);
    this.treasures = new BoardTreasures(this.grid);
    this.highlights = new BoardHighlights(this.grid);
    this.addChild(this.grid);
    // Whether there is a band at all is settled here. Without a frame boardBg stays undefined, and
    // the later steps skip it.
    const background = this.findBackground();
    if (background) {
      this.boardBg = createScale9Sprite(background.frame);
      this.addChild(this.boardBg, BACKGROUND_ZORDER);
    }
    this.subscribe();
    board.getView = this.createListener(() => this);
    // Hidden until showUpAnimation, which makes the view visible even when it is silent.
    this.setVisible(false);
  }

  private subscribe(): void {
    const { board, treasures, highlights } = this;
    board.on('showUp', (fill: Callback, silent?: boolean) => this.showUpAnimation(fill, silent), this);
    board.on('showUpLetters', () => this.letters.forEach(regularShowUp), this);
    board.on('showUpCoins', () => treasures.showUpCoins(), this);
    board.on('showUpStars', () => treasures.showUpStars(), this);
    board.on(
      'openLetter',
      (row: number, column: number, options: OpenLetterOptions, done: Callback) =>
        this.animateOpenLetter(row, column, options, done),
      this,
    );
    board.on(
      'afterDiscover',
      (_word: string, isComplete: boolean, done?: Callback) => this.afterDiscover(isComplete, done),
      this,
    );
    board.on('addCoin', (row: number, column: number) => treasures.addCoin(row, column), this);
    board.on('addStar', (row: number, column: number) => treasures.addStar(row, column), this);
    board.on(
      'collectCoin',
      (row: number, column: number, reward: Reward) => treasures.collectCoin(row, column, reward),
      this,
    );
    board.on('collectStar', (row: number, column: number) => treasures.collectStar(row, column), this);
    board.on('alreadyDiscovered', (cells: Cell[]) => this.animateAlreadyDiscovered(cells), this);
    board.on('lastWord', (cells: Cell[]) => animateLastWord(this, cells), this);
    board.on('highlightLetter', (row, column) => highlights.add(row, column), this);
    board.on('clearHighlight', () => highlights.clear(), this);
    board.on('setColumnsAmount', (amount) => this.setColumnsAmount(amount), this);
    board.on('hide', (done: Callback) => this.hideAnimation(done), this);
    // The outcome is an event of the game and not of the board, and it may come while cells are
    // still closed; animateComplete checks for that.
    board.game.on('outcome', () => this.animateComplete(), this);
  }

  // Its place

  /** The area is free of everything else, and given in the scene's space. */
  updateGrid(area: Rect): void {
    const { grid } = this;
    const around = padding(BOARD_STYLE.Background.padding);
    const inner = rectSubPadding(area, around);
    // The grid lays out its cells first, because a new split into columns changes its size, and
    // fitToBox then scales by that size.
    grid.updateGrid(inner);
    fitToBox(grid, {
      width: inner.width,
      height: inner.height,
      maxScale: forMode(Board.MAX_SCALE),
    });
    this.setContentSize(area.width, area.height);
    // The anchor is in the middle, so the position is the centre of the area.
    this.setPosition(area.x + area.width / 2, area.y + area.height / 2);
    // The middle of what the paddings leave: with a height of 600, 20 above and 40 below, it is
    // 540 / 2 + 40 = 310 and not 300.
    const y = (area.height - around.top - around.bottom) / 2 + around.bottom;
    grid.setPosition(area.width / 2, y);
    // The cells may have moved, so the highlights have to be placed again.
    this.highlights.place();
  }

  setColumnsAmount(amount: number): void {
    this.grid.setColumnsAmount(amount);
    this.highlights.place();
  }

  updateBackground(): void {
    const { boardBg, grid } = this;
    const background = this.findBackground();
    if (!boardBg || !background) return;
    const { frame, stretch } = background;
    const { width, padding: around } = BOARD_STYLE.Background;
    const { top, right, bottom, left } = padding(around);
    // The grid as it appears after scaling, with the paddings at its sides.
    const solid = grid.width * grid.scaleX + left + right;
    // A little wider than the scene, up to the limit: a scene of 1000 gives 1050, one of 2000
    // gives 1700 instead of 2100.
    const across = Math.min(1.05 * vandrel.resolution.getSceneSize().width, FRAMED_WIDTH);
    // No cell stands where the band fades.
    const fullWidth = width === '100%' ? Math.max(across, solid + 2 * stretch * FADING_END) : solid;
    updateScale9Sprite(boardBg, frame);
    // The stretch widens the ends along with the rest, so the content width is divided by it. With
    // a stretch of 3 and a full width of 1500 the content is 500 wide, and an end of 80 covers 240
    // on the screen.
    boardBg.setScale(stretch, 1);
    boardBg.setContentSize(fullWidth / stretch, grid.height * grid.scaleY + top + bottom);
    // Uses the size that updateGrid has given this view.
    boardBg.setPosition(this.width / 2, this.height / 2);
  }

  /** Art without the bands whose ends fade shows the usual ones on every screen. */
  private findBackground(): { frame: FrameHandle; stretch: number } | undefined {
    const frames = bundles.game?.frames ?? {};
    // A mode that isn't in the table has no stretch, and then the wide frames aren't even looked
    // up.
    const ends = FADING_ENDS[vandrel.resolution.mode];
    // The name counts before the width: on a hard level a plain hard_board is taken even if there
    // is a wide board.
    for (const name of this.board.level.isHard() ? ['hard_board', 'board'] : ['board']) {
      const fading = ends ? frames[`${name}_wide_png`] : undefined;
      const frame = fading ?? frames[`${name}_png`];
      if (frame) return { frame, stretch: fading ? ends! : 1 };
    }
    return undefined;
  }

  // Coming and going

  showUpAnimation(fill: Callback, silent?: boolean): void {
    this.setVisible(true);
    if (!silent) {
      vandrel.effects.fire('board.show');
      this.grid.listCells().forEach(regularShowUp);
      // The fade-in has to start from nothing, so the opacity is cleared before the action runs.
      this.boardBg?.setOpacity(0);
      this.boardBg?.runAction(new FadeIn(FADE_SECONDS));
    }
    // Called at once, without waiting for the fades, and in the silent case too.
    fill();
  }

  hideAnimation(done: Callback): void {
    this.treasures.hide(FADE_SECONDS);
    // The map also holds letters in flight, which are not children of the grid at that time; going
    // through the grid alone would miss them.
    for (const node of [...this.letters.values(), ...this.grid.listCells(Board.PLACEHOLDER_LAYER)]) {
      // This also ends the flight of a letter on its way: it fades where it is, and its onLanded
      // no longer runs.
      node.stopAllActions();
      // Opacity has to reach the children too, or only the outer node would fade.
      node.setCascadeOpacityEnabledRecursively();
      node.runAction(new Spawn(new FadeOut(FADE_SECONDS), new ScaleTo(FADE_SECONDS, 0.7 * node.scaleX)));
    }
    this.boardBg?.runAction(new FadeOut(FADE_SECONDS));
    const end = () => {
      this.setVisible(false);
      done();
    };
    // Waits as long as the fades take, so done finds the view already hidden.
    this.runAction(new Sequence(new DelayTime(FADE_SECONDS), new CallFunc(end)));
  }

  // A cell opens

  animateOpenLetter(row: number, column: number, options: OpenLetterOptions, done: Callback): void {
    const letter = this.board.field[row]![column]!;
    // Only the silent and the flying way receive done; hint and spawned letters open without
    // calling it.
    if (options.silent) {
      this.addLetter(letter, row, column);
      done();
    } else if (options.type === Board.HINT_LETTER_ANIMATION) this.animateHintLetter(letter, row, column);
    else if (options.type === Board.SPAWN_LETTER_ANIMATION) this.spawnLetter(letter, row, column);
    else this.animateFlyLetter(letter, row, column, options.index ?? 0, done);
  }

  /** The letter itself has no tile: its cell becomes one. */
  addLetter(letter: string, row: number, column: number): void {
    const { grid, letters } = this;
    // A gap in the puzzle has no cell, and the letter is dropped without an error.
    if (!grid.isExistsCell(row, column)) return;
    const key = `${row}_${column}`;
    const { openBg } = BOARD_STYLE.placeHolder;
    const view = CharView.Create(letter, { noBg: Boolean(openBg) });
    view.setAnchorPoint(0.5, 0.49);
    grid.putInCell(row, column, view, row, Board.LETTER_LAYER);
    // Comes after putInCell, as a shift from the place the letter got there.
    view.y += BOARD_STYLE.Letter.paddingBottom;
    // Replaces the flying view under the same key, so hiding and shaking reach the letter that
    // stays.
    letters.set(key, view);
    if (openBg) (grid.getCell(row, column) as Sprite).setSpriteFrame(openBg);
  }

  /** All that opens at the same time sounds once. */
  private playOpenLetterSound(): void {
    if (this.letterSound) return;
    vandrel.effects.fire('board.letter');
    this.letterSound = vandrel.timeouts.setTimeout(() => {
      this.letterSound = undefined;
    }, 0.1);
  }

  animateFlyLetter(letter: string, row: number, column: number, index: number, done: Callback): void {
    this.playOpenLetterSound();
    const { board, grid, letters } = this;
    const view = board.game.current.getLetterView(letter) as CurrentLetterView | undefined;
    const cell = grid.getCell(row, column, Board.LETTER_LAYER);
    // Without a view on the screen, or without a cell to fly to, the letter appears at once and
    // done is called before this method returns.
    if (!view?.running || !cell) {
      this.addLetter(letter, row, column);
      done();
      return;
    }
    const key = `${row}_${column}`;
    // Filed before it lands, so that hideAnimation can reach it on its way.
    letters.set(key, view);
    // addLetter goes first: it puts the resting letter into the map, and that one has to pulse,
    // not the view that flew.
    const onLanded = () => {
      this.addLetter(letter, row, column);
      pulse(letters.get(key)!);
      pulse(grid.getCell(row, column)!);
    };
    flyLetter(view, cell, {
      delay: Math.min(LONGEST_DELAY, LETTER_DELAY * index),
      onLanded,
      done,
    });
  }

  private animateHintLetter(letter: string, row: number, column: number): void {
    const cell = this.grid.getCell(row, column, Board.LETTER_LAYER);
    if (!cell) return;
    const copy = CharView.Create(letter);
    const land = new CallFunc(() => this.addLetter(letter, row, column));
    // The resting letter is added before the copy goes, so the cell doesn't look empty in between.
    copy.runAction(new Sequence(animateLetterHintFly(cell, copy), land, new RemoveSelf()));
  }

  private spawnLetter(letter: string, row: number, column: number): void {
    this.playOpenLetterSound();
    const copy: CharNode = CharView.Create(letter);
    copy.setAnchorPoint(0.5, 0.49);
    // The copy only plays the appearance. It isn't in the letters map; addLetter files the one
    // that stays.
    this.grid.putInCell(row, column, copy, row, Board.LETTER_LAYER);
    copy.setVisible(false);
    const place = new CallFunc(() => this.addLetter(letter, row, column));
    copy.runAction(new Sequence(showUp(copy, { flash: true }), place, new RemoveSelf()));
  }

  // Words

  afterDiscover(isComplete: boolean, done?: Callback): void {
    // The complete board plays no sound here and calls done right away; otherwise done follows 0.1
    // seconds after the sound.
    if (isComplete) {
      done?.();
      return;
    }
    vandrel.effects.fire('board.letters');
    if (done) this.runAction(new Sequence(new DelayTime(0.1), new CallFunc(done)));
  }

  private listNodes(cells: readonly Cell[]): Node[] {
    // A cell gives up to two nodes, its placeholder and its open letter. Those that are missing or
    // not running are left out.
    return cells
      .flatMap(([row, column]) => [this.grid.getCell(row, column), this.letters.get(`${row}_${column}`)])
      .filter((node) => node?.running) as Node[];
  }

  /** A wave runs from the upper left to the lower right, while the player is congratulated. */
  private animateComplete(): void {
    const { board, grid } = this;
    if (!board.isComplete() || board.game.shouldSkipVictoryWindow()) return;
    for (const node of [...grid.listCells(Board.PLACEHOLDER_LAYER), ...grid.listCells(Board.LETTER_LAYER)]) {
      // From 0 at the upper left to 1 at the lower right, with y growing upwards. In a grid of 400
      // by 300 a node at x 200, y 150 gives 350 / 700 = 0.5, so it starts after 0.175 seconds.
      const way = (node.x + grid.height - node.y) / (grid.width + grid.height);
      pulse(node, WAVE_SECONDS * way);
    }
  }

  animateAlreadyDiscovered(cells: readonly Cell[]): void {
    const { dx } = BOARD_STYLE.shakeAnimation;
    for (const node of this.listNodes(cells)) {
      // The steps add up to nothing, so the node ends where it was. With a dx of 5 it stands at
      // -5, 5, -5, 5 and, after the shorter last step, at 0.
      const steps = [-dx, 2 * dx, -2 * dx, 2 * dx].map((x) => new MoveBy(0.06, { x, y: 0 }));
      node.runAction(new Sequence([...steps, new MoveBy(0.03, { x: -dx, y: 0 })]));
    }
  }
}
