/*
 * Builds the views of a running word game on a scene node, places the board in the space they
 * leave free, and tells the praise and the hint where they may appear. The hooks depend on each
 * other: the styles and the scene component are taken first, then the views are made from the
 * game's models, and the bonus view comes last. A resize measures the other views and fits the
 * board's grid between them. The rooms for praise and hint are worked out from that grid, so they
 * hold only after the board has been laid out.
 */
import { Node, type Point } from '#engine';
import { type PaddingLike, padding, rectSubPadding } from '../core/geometry';
import type { BonusLevelView } from '../features/bonus_level';
import type { Booster } from '../levels/boosters/Booster';
import { Boosters } from '../levels/boosters/Boosters';
import { GameSceneComponent } from '../levels/scene/GameSceneComponent';
import { ComponentMap } from '../media/ComponentMap';
import { ComponentUtils } from '../scenes/components/ComponentUtils';
import { ScriptComponent } from '../scenes/components/ScriptComponent';
import type { SceneNode } from '../scenes/components/sceneNode';
import { resolveProperty } from '../scenes/prefabs/references';
import { registerComponent } from '../scenes/prefabs/registry';
import { calcBoundaries } from '../ui/layout/placement';
import { HidingComponent } from '../ui/widgets/HidingComponent';
import { levels, vandrel } from '../vandrel';
import { BoardView } from './board/BoardView';
import type { BaseButtonBooster } from './boosters/BaseButtonBooster';
import { CookieJarView } from './jar/CookieJarView';
import { CurrentView } from './wheel/CurrentView';
import { KeypadView } from './wheel/KeypadView';

interface Options {
  styles: unknown;
}

interface SceneStyles {
  board: { padding: PaddingLike };
}

/**
 * Views added without an order lie at the engine's default of 0, so the buttons are drawn over the
 * wheel and the board, and the bonus view behind them.
 */
const BUTTONS_ZORDER = 1;
const BONUS_ZORDER = -1;
/** From the word above the wheel to the point round which the board's area grows. */
const ABOVE_WORD = 100;

/** Puts the word game on the scene, and the board where the others leave room. */
export class WordGameSceneComponent extends ScriptComponent<Options, SceneNode & Node> {
  declare styles: SceneStyles;
  gameSceneComponent!: GameSceneComponent;
  keypadView!: KeypadView;
  boardView!: BoardView;
  /** None in a game mode that hides it. */
  currentView?: CurrentView;
  /** Wraps each booster's button, by its id. None for a booster that the player has not reached. */
  boosterButtons: Record<number, Node> = {};
  bonusLevelView?: BonusLevelView;

  override onCreate(): void {
    this.styles = resolveProperty<SceneStyles>(this.options.styles, this.context);
  }

  override onAttach(): void {
    this.gameSceneComponent = ComponentMap.get(this.node, GameSceneComponent)!;
  }

  override onSceneLoaded(): void {
    const { node } = this;
    const { game } = this.gameSceneComponent;
    const { gameModes } = vandrel;
    this.keypadView = new KeypadView(game.keypad);
    node.addChild(this.keypadView);
    this.boardView = new BoardView(game.board);
    node.addChild(this.boardView);
    if (!gameModes.noCurrent) {
      this.currentView = new CurrentView(game.current);
      node.addChild(this.currentView);
    }
    for (const booster of vandrel.boosters.listBoosters()) {
      // A booster skipped here has no entry in boosterButtons, so hintButton and openLetterButton
      // can be undefined.
      if (booster.isAvailable()) this.addButton(booster);
    }
    // Both rooms are passed as functions, so they are measured at the moment of asking, with the
    // buttons and the grid as they stand then.
    this.gameSceneComponent.exclamationView!.findRoom = () => this.findRoomForPraise();
    node.centerHintView!.findRoom = () => this.findRoomForHint();
    levels.cookieJar.setShouldRewardInCurrentLevel(true);
    if (!gameModes.noCookieJar) new CookieJarView(game.extra, node, this.currentView);
  }

  override onReady(): void {
    const { bonusTimer, bonusLevelCounter } = this.gameSceneComponent.game;
    // Needs both the clock and the coin counter; otherwise bonusLevelView stays undefined, and
    // those who read it must allow for that.
    if (!bonusTimer || !bonusLevelCounter) return;
    this.bonusLevelView = new vandrel.BonusLevelView(bonusLevelCounter, bonusTimer.getTimeLeft());
    this.node.addChild(this.bonusLevelView, BONUS_ZORDER);
  }

  /** Comes and goes with the focus, like all that stands around the board. */
  private addButton(booster: Booster): void {
    const wrapper = new Node();
    wrapper.addChild(Boosters.CONFIG[booster.id]!.createButton(booster, this));
    this.node.addChild(wrapper, BUTTONS_ZORDER);
    ComponentMap.attach(wrapper, new HidingComponent({ control: booster.getControlId() }));
    this.boosterButtons[booster.id] = wrapper;
  }

  get hintButton(): Node | undefined {
    return this.boosterButtons[Boosters.TYPE_HINT];
  }
  get openLetterButton(): Node | undefined {
    return this.boosterButtons[Boosters.TYPE_OPEN_LETTER];
  }

  // The board's place

  /** What the board keeps clear of. */
  getOverlappingNodes(): Node[] {
    const { keypadView, currentView, gameSceneComponent, bonusLevelView } = this;
    const upMenu = ComponentUtils.findComponentByName(this.node, 'UpMenuController') as { node: Node };
    const views = [keypadView, upMenu.node, currentView, gameSceneComponent.scoreBarView];
    return [...views.filter((view) => view !== undefined), ...(bonusLevelView?.getOverlappingNodes() ?? [])];
  }

  override onAfterResize(): void {
    const { node, boardView } = this;
    // A resize may come before onSceneLoaded has made the views; there is nothing to lay out then.
    if (!boardView) return;
    const free = calcBoundaries(this.getOverlappingNodes(), { centerPoint: this.findCenter() });
    const area = rectSubPadding(free, padding(this.styles.board.padding));
    // The free area is in scene coordinates. The second spread replaces its position with the one
    // in this node's space, while width and height stay as measured.
    boardView.updateGrid({ ...area, ...node.convertToNodeSpace(area) });
    boardView.updateBackground();
    // Comes after updateGrid, because the room for the hint ends at the lower edge of the grid.
    node.centerHintView!.fitCurrent();
    this.currentView?.prepareLetters(this.gameSceneComponent.game.keypad.letters.map(({ symbol }) => symbol));
  }

  /** The water between the board and what the player touches. */
  private findRoomForPraise(): { bottom: number; top: number } {
    // Elsewhere the buttons stand at the edge of the screen.
    const buttons = vandrel.resolution.isVertical() ? Object.values(this.boosterButtons) : [];
    // Takes the buttons themselves, not their wrappers, which are bare nodes given no size here.
    // The wheel is in the list at all times, so the maximum below never runs over an empty one.
    const touched = [this.keypadView, ...buttons.flatMap(({ children }) => children)];
    const tops = touched.map((node) => node.getSceneBoundingBox()!).map(({ y, height }) => y + height);
    // The highest upper edge counts: a wheel at y 40 with height 260 reaches 300, a button at 250
    // with height 90 reaches 340, so bottom is 340.
    return { bottom: Math.max(...tops), top: this.boardView.grid.getSceneBoundingBox()!.y };
  }

  /** It is as wide as an upright scene, so it lies above the icons too, which stick out of the boosters. */
  private findRoomForHint(): { bottom: number; top: number } {
    const { bottom, top } = this.findRoomForPraise();
    if (!vandrel.resolution.isVertical()) return { bottom, top };
    // The cast relies on addButton, which puts nothing but the booster's button into each wrapper.
    const buttons = Object.values(this.boosterButtons).flatMap(
      ({ children }) => children as BaseButtonBooster[],
    );
    const icons = buttons.map((button) => button.getIcon().getSceneBoundingBox()!);
    // With bottom at 340, an icon at y 320 with height 50 raises it to 370; a lower icon changes
    // nothing.
    return { bottom: Math.max(bottom, ...icons.map(({ y, height }) => y + height)), top };
  }

  private findCenter(): Point | undefined {
    const { currentView, node } = this;
    if (!currentView) return undefined;
    // The offset grows with the resolution scale: at y 400 and scale 1.5 the point lies at 550,
    // before it is converted to world space.
    const y = currentView.y + ABOVE_WORD * vandrel.resolutionScale;
    return node.convertToWorldSpace({ x: currentView.x, y });
  }

  // For the scene's prefab: the counters of live events

  hasKingsCupMarks(): boolean {
    // The game picks its missions once, in its constructor, and only for regular levels that are
    // neither bonus nor danger, so elsewhere this is false.
    return Boolean(this.gameSceneComponent.game.kingsCupMission) && vandrel.KingsCupMarksView.isAvailable();
  }
  buildKingsCupMarksView(): Node {
    return new vandrel.KingsCupMarksView();
  }
  getKingsCupMarksHiddenByDefault(): boolean {
    return vandrel.resolution.isVertical();
  }

  hasLightningRushMarks(): boolean {
    return (
      Boolean(this.gameSceneComponent.game.lightingRushMission) &&
      vandrel.LightningRushMarksView.isAvailable()
    );
  }
  buildLightningRushMarksView(): Node {
    return new vandrel.LightningRushMarksView();
  }
  getLightningRushHiddenByDefault(): boolean {
    return vandrel.resolution.isVertical();
  }
}

registerComponent('WordGameSceneComponent', WordGameSceneComponent);
