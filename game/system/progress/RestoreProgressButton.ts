import {
  CallFunc,
  DelayTime,
  FadeIn,
  FadeOut,
  Hide,
  type Point,
  RemoveSelf,
  Sequence,
  TEXT_ALIGNMENT_CENTER,
} from '#engine';
import { Messages } from '../../bundles/Messages';
import { getRunningScene } from '../../media/runningScene';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import { forMode } from '../../ui/layout/forMode';
import { type Alignment, findPosition } from '../../ui/layout/placement';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';

const STYLE = defineStyles('RestoreProgressButton', {
  /** By layout: upright, square, wide. */
  width: [200, 220, 420],
  height: [110, 110, 150],
  /** Room for the rim and the lip. */
  textPadding: { x: 16, y: 14 },
  /** A new place that is nearer than this is not worth a move. */
  eps: 20,
  offset: { x: 20, y: 20 },
  position: [
    { x: { align: 'right', dx: -20 }, y: { align: 'bottom', dy: 20 } },
    { x: { align: 'left', dx: 20 }, y: { align: 'bottom', dy: 20 } },
    { x: { align: 'center', dx: -50 }, y: { align: 'bottom', dy: 10 } },
    { x: { align: 'left', dx: 20 }, y: { align: 'center', dy: -150 } },
    { x: { align: 'right', dx: -20 }, y: { align: 'top', dy: -110 } },
  ] as Alignment[],
});

const ABOVE_WINDOWS = 9;
/** Of a forced step. */
const BELOW_SHADOW = 7;
const FADE_SECONDS = 0.3;
const HIDE_DELAY_SECONDS = 0.1;

/** Floats over the first level, wherever it covers nothing, and answers whatever holds the focus. */
export class RestoreProgressButton extends Button {
  /** The kinds of nodes that it keeps clear of. */
  static readonly OverlappingNodes = [
    ...['Window', 'FieldView', 'MenuBarItem', 'MinimalDialogue', 'Panel', 'PlayButtonView', 'CloseButton'],
    ...['DialogueView', 'ButtonBooster', 'SwitchButton', 'CustomerRecipeIconView', 'FlatFieldView'],
    ...['BoardView', 'KeypadView', 'CurrentView', 'CookieJarView', 'KingsCupMarksView', 'PlayersView'],
    'MagnifierAnimation',
  ];

  readonly alwaysOn = true;
  private readonly label: LabelTTF;
  /** Where it stands or is going; undefined while it is hidden. */
  private target?: Point;
  private lastAlignment?: Alignment;
  private isRemoved = false;
  /** When the scene of a level opens, board and wheel are still hidden and seem to leave their places free. */
  private waitsForBoard = vandrel.environment.isGameScene();

  constructor() {
    const { restoreProgress } = vandrel;
    const label = generateOnlyText(Messages.get('RestoreProgress'), FONTS.BUTTON_TEXT);
    label.setHorizontalAlignment(TEXT_ALIGNMENT_CENTER);
    super({
      type: BUTTON_STYLE.Images.button_blue,
      width: forMode(STYLE.width),
      height: forMode(STYLE.height),
      content: label,
      onClicked: () => restoreProgress.restore(),
    });
    this.label = label;
    this.name = 'restoreProgress';
    this.keepBehindLesson();
    for (const event of ['nextTutorialStep', 'finishTutorial'] as const) {
      vandrel.tutorial.on(event, () => this.keepBehindLesson(), this);
    }
    this.setCascadeOpacityEnabledRecursively();
    this.updateDynamicPosition = (atOnce) => this.place(atOnce);
    restoreProgress.onUpdate = this.createListener(() => {
      this.waitsForBoard = false;
      this.place();
    });
    restoreProgress.onRemove = this.createListener(() => this.onRemove());
    this.onResize();
    this.setVisible(false);
    this.setOpacity(0);
  }

  onResize(): void {
    const { label } = this;
    const { textPadding } = STYLE;
    const width = forMode(STYLE.width);
    const height = forMode(STYLE.height);
    label.setFontSize(FONTS.BUTTON_TEXT.size);
    label.fitTo(width - 2 * textPadding.x, height - 2 * textPadding.y);
    this.resize(width, height);
    label.setScale(1);
  }

  onRemove(): void {
    if (this.isRemoved) return;
    this.isRemoved = true;
    this.clickHandler.setEnabled(false);
    this.stopAllActions();
    this.runAction(new Sequence(new FadeOut(FADE_SECONDS), new RemoveSelf()));
  }

  /** Above all that darkens the scene, but for a lesson: there it would be the brightest thing. It answers all the same. */
  private keepBehindLesson(): void {
    const isAbove = !vandrel.tutorial.isActive();
    this._setGlobalZOrder(isAbove);
    this.setLocalZOrder(WindowComponent.WINDOWS_ZORDER + (isAbove ? ABOVE_WINDOWS : BELOW_SHADOW));
  }

  private place(atOnce = false): void {
    if (this.isRemoved || this.waitsForBoard || !this.parent) return;
    const place = vandrel.restoreProgress.isVisible() ? this.findPlace() : undefined;
    if (place) this.moveTo(place, atOnce);
    else this.hide(atOnce);
  }

  private findPlace(): Point | undefined {
    const avoided =
      getRunningScene()?.sceneComponent?.getAvoidNodes(RestoreProgressButton.OverlappingNodes) ?? [];
    const found = findPosition(this, {
      preferredPositions: this.lastAlignment ? [this.lastAlignment, ...STYLE.position] : STYLE.position,
      avoidNodes: avoided.filter((node) => node.isDisplayed()),
      offset: STYLE.offset,
    });
    if (found) this.lastAlignment = found.preferred;
    return found;
  }

  private moveTo(place: Point, atOnce: boolean): void {
    const former = this.target;
    if (former && Math.abs(former.x - place.x) < STYLE.eps && Math.abs(former.y - place.y) < STYLE.eps)
      return;
    this.stopAllActions();
    this.target = place;
    const jump = () => {
      this.setPosition(place.x, place.y);
      this.setVisible(true);
    };
    const arrive = () => {
      jump();
      this.setOpacity(255);
    };
    if (atOnce) {
      arrive();
      return;
    }
    const leave = former ? [new FadeOut(FADE_SECONDS)] : [];
    if (!former) jump();
    this.runAction(new Sequence(...leave, new CallFunc(jump), new FadeIn(FADE_SECONDS)).setFinalize(arrive));
  }

  private hide(atOnce: boolean): void {
    if (!this.target) return;
    this.target = undefined;
    this.stopAllActions();
    if (atOnce) {
      this.setVisible(false);
      this.setOpacity(0);
    } else
      this.runAction(new Sequence(new DelayTime(HIDE_DELAY_SECONDS), new FadeOut(FADE_SECONDS), new Hide()));
  }
}
