/*
 * Gives the cup's window its data, its behaviour and its upright layout. The property source
 * answers from the mission and the screen's resolution and keeps no state of its own. The window
 * controller marks its view with NAME, by which content rebuilt after a turn knows that the
 * opening was already logged, and it holds the persons and the offer beside the frame. The
 * vertical controller moves two nodes out of its own content into the window, so it must also take
 * them away again.
 */
import type { Node } from '#engine';
import {
  type BuildContext,
  ComponentUtils,
  GuideWindow,
  KingsCupLogic,
  Level,
  Messages,
  Mission,
  PrefabBuilder,
  type RowOptions,
  ScriptComponent,
  type ScrollTable,
  vandrel,
  WindowComponent,
  type WindowNode,
  WindowOffer,
  WindowPersons,
} from '#game';
import { CupController, CupPropertySource } from './parts';

const NAME = 'KingsCupWindow';
const CROSS_OFFSET = { x: -60, y: -60 };

/** Options of the table's description in the prefab. */
const readOptions = ({ config }: BuildContext) =>
  config!.options as { rowConstructor: string; width: number; scoreTooltip?: string };

export class KingsCupWindowPropertySource extends CupPropertySource {
  isRunning(): boolean {
    return this.mission.isRunning();
  }
  /**
   * Whatever isn't running counts as finished, so exactly one of the two holds.
   */
  isFinished(): boolean {
    return !this.isRunning();
  }
  isVertical(): boolean {
    return vandrel.resolution.isVertical();
  }
  isHorizontal(): boolean {
    return vandrel.resolution.isHorizontal();
  }
  isSquare(): boolean {
    return !this.isVertical() && !this.isHorizontal();
  }

  /** In this kind of game the running cup has no button to play. */
  hasButton(): boolean {
    return this.isFinished();
  }
  /**
   * hasButton asks for a finished mission, so this stays false as long as hasButton is defined as
   * above.
   */
  showButtonPlay(): boolean {
    return this.hasButton() && this.isRunning();
  }
  showButtonFinished(): boolean {
    return this.hasButton() && this.isFinished();
  }
  getPlayText(): string {
    return Messages.get('Play').toUpperCase();
  }
  getButtonText(): string {
    return this.mission.getPrize() ? Messages.get('Claim') : Messages.get('Close');
  }
  getFinishedText(): string {
    return Messages.get('KingsCupWindow.finished');
  }

  /**
   * Undefined when no competition is running or when it has no table.
   */
  getTable(): ScrollTable | undefined {
    return this.mission.runningCompetition?.table;
  }
  getTableId(): string | number {
    return this.mission.type;
  }
  /**
   * The prefab names the row's class by its key in ROW_VIEWS; an unknown key gives undefined.
   */
  getRowConstructor(table: BuildContext): unknown {
    return KingsCupLogic.ROW_VIEWS[readOptions(table).rowConstructor];
  }
  /**
   * The entry kingscup_table_row must exist by now, since its frames and jsons are read without a
   * check.
   */
  getRowOptions(table: BuildContext): RowOptions {
    const { width, scoreTooltip } = readOptions(table);
    const { frames, jsons } = vandrel.bundles.kingscup_table_row!;
    return {
      width,
      scoreTooltip,
      mission: this.mission,
      dataIcon: frames.kingscup_icon,
      dataIconAnimation: jsons.kingscup_energy_animation,
      dataIconAnimationEffect: 'kingscup.row.fly',
    };
  }
}

/** The frame's own controller fits the window into the scene, clear of the menu and of an offer. */
export class KingsCupWindowController extends CupController {
  /** For which the content was built. */
  private readonly mode = vandrel.resolution.mode;
  /**
   * Stays undefined on a vertical screen, like the offer's area, so later calls go through "?.".
   */
  private persons?: WindowPersons;
  private offerArea?: WindowOffer;

  /**
   * Results are refreshed at every attachment, but the events are logged only while the view lacks
   * NAME. onReady sets that name, so this check has to run before it.
   */
  override onAttach(): void {
    const { mission, view } = this;
    mission.updateCompetitionResults();
    // It has its name already when it is built again after a turn.
    if (view.name === NAME) return;
    mission.logEvent(Mission.EVENTS.MISSION_WINDOW);
    mission.logEvent(Mission.EVENTS.MISSION_WINDOW_DAU, { once: true });
  }

  override onReady(): void {
    super.onReady();
    const { view } = this;
    const frame = this.find('background')!;
    view.name = NAME;
    // A square screen passes this test too and gets persons and offer.
    if (!vandrel.resolution.isVertical()) {
      const json = vandrel.bundles.kingscup_window!.jsons.personLeft;
      this.persons = new WindowPersons(json ? { json } : { role: 'hero', emotion: 'happy' }, view, [frame]);
      this.offerArea = this.createOfferArea(frame);
    }
    // Assigned even when undefined, so that a rebuilt upright window doesn't keep the offer of the
    // earlier layout.
    Object.assign(view, { windowOffer: this.offerArea });
  }

  private createOfferArea(frame: Node): WindowOffer | undefined {
    const { offerManager } = vandrel;
    const offer = offerManager.findOffer({ mission: this.mission.type });
    if (!offer) return undefined;
    return new WindowOffer(this.view, {
      text: Messages.get('KingsCupWindow.offer'),
      badgeText: Messages.get('KingsCupWindow.offerBadge'),
      offerType: offer.type,
      bundle: 'kingscup_window',
      positioningStartOffset: frame.width / 2,
      // The window closes first; the offer's window waits until the focus is free.
      onClicked: () => {
        this.closeWindow();
        vandrel.focusManager.whenFreeFocus(() => offerManager.showOfferWindow(offer));
      },
    });
  }

  override onShow(): void {
    super.onShow();
    this.mission.runningCompetition?.table?.showUp();
    this.offerArea?.show();
    this.persons?.update();
    this.persons?.showUp();
  }

  override onHide(): void {
    this.offerArea?.hide(true);
  }

  /**
   * The mode was stored when this controller was created, so the condition handed to rebuild turns
   * true once the screen has changed to another mode.
   */
  override onAfterResize(): void {
    this.offerArea?.update();
    this.persons?.update();
    this.rebuild(() => this.mode !== vandrel.resolution.mode);
  }

  override onClose(): void {
    super.onClose();
    this.mission.runningCompetition?.updateShownPlace();
    this.mission.updateMissionIcon();
  }

  onHelp(): void {
    GuideWindow.createMissionRulesWindow(this.mission);
  }

  /**
   * Closes the window before asking for the level; "next" is passed on to the level's request.
   */
  onPlayClicked(): void {
    this.closeWindow();
    vandrel.focusManager.distract({
      focus: 'MissionPlayButtonPressed',
      action: (next) => Level.WantsToPlay(next),
    });
  }
}

/** On an upright screen the table stands in a light of its own, which covers the whole screen. */
export class KingsCupVerticalWindowController extends ScriptComponent<{ view: unknown }> {
  private view!: WindowNode;
  private light?: Node;
  /** A prefab without the common frame has a cross of its own, for the corner of the screen. */
  private cross?: Node;

  /**
   * The view is resolved first because both nodes are moved into it. Order -1 puts the light
   * behind siblings of order 0, and 1 puts the cross in front of them. The closing onResize gives
   * them their first size and place.
   */
  override onReady(): void {
    this.view = PrefabBuilder.resolveProperty<WindowNode>(this.options.view, this.context);
    const { view } = this;
    this.light = ComponentUtils.findChildByName(this.node, 'verticalBg');
    this.light?.replaceParent(view);
    this.light?.setLocalZOrder(-1);
    this.cross = ComponentUtils.findChildByName(this.node, 'verticalClose');
    this.cross?.replaceParent(view);
    this.cross?.setLocalZOrder(1);
    this.onResize();
  }

  override onResize(): void {
    const { light } = this;
    const { resolution } = vandrel;
    const screen = resolution.getBgSize();
    const { left, bottom } = resolution.getSafePadding();
    // Width and height are stretched separately: a light 100 wide on a screen 720 wide gets 7.2
    // across.
    light?.setScale(screen.width / light.width, screen.height / light.height);
    // The safe padding is taken off the screen's middle: with a width of 1000 and 40 at the left,
    // x is 460.
    light?.setPosition(screen.width / 2 - left, screen.height / 2 - bottom);
    const scene = resolution.getSceneSize();
    // Counted from the upper right corner of the scene: 1000 by 600 puts the cross at 940, 540.
    this.cross?.setPosition(scene.width + CROSS_OFFSET.x, scene.height + CROSS_OFFSET.y);
  }

  /** For the cross. */
  closeWindow(): void {
    WindowComponent.closeIfOpen(this.view);
  }

  /**
   * Both nodes now belong to the window, not to this component's node, and would stay behind in it
   * after a rebuild.
   */
  override onDestroy(): void {
    for (const part of [this.light, this.cross]) part?.removeFromParent();
  }
}
