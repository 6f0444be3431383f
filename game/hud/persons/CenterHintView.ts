import { type AlignmentRule, Node } from '#engine';
import { Spine } from '../../media/Spine';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import { fitToBox, HORIZONTAL } from '../../ui/layout/fitting';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { vandrel } from '../../vandrel';
import type { CenterHint, HintItem, HintPosition } from './CenterHint';
import { MinimalDialogue } from './MinimalDialogue';

const STYLE = defineStyles('CenterHintView', {
  minWidth: 500,
  widthMargin: 300,
  /** Least distance of a low one from what is above and below it. */
  gap: 5,
  positions: {
    top: { x: { align: 'center' }, y: { align: 'top', dy: -200 } },
    bottom: { x: { align: 'center' }, y: { align: 'bottom' } },
  } satisfies Record<HintPosition, AlignmentRule>,
});

/** Share of a wide scene. */
const WIDTH_SHARE = 0.8;
const ICON_LINES = 1.8;

/** Shows the centre hints of one scene. */
export class CenterHintView extends Node {
  current?: MinimalDialogue;
  private iconHeight?: number;
  private isLow = false;
  /** Of a level, whose letters stand at the bottom: the two heights between which a low hint covers nothing. */
  findRoom?: () => { bottom: number; top: number };

  constructor(hint: CenterHint) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.setLocalZOrder(WindowComponent.WINDOWS_ZORDER + 1);
    this.onResize();
    hint.onShowHint = this.createListener(this.showHint);
    hint.onHideHint = this.createListener(this.hideHint);
    hint.onRemoveHint = this.createListener(this.removeHint);
    // A low hint speaks of the level, and would lie on the window that covers it.
    vandrel.eventBus.on('openWindow', () => this.isLow && hint.hideHint(), this);
  }

  onResize(): void {
    this.setContentSize(vandrel.resolution.getSceneSize());
    this.setPosition(this.width / 2, this.height / 2);
    this.fitCurrent();
  }

  showHint(messages: readonly HintItem[], position: HintPosition): void {
    this.isLow = position === 'bottom';
    this.current = new MinimalDialogue({
      items: messages.map((item) => this.convertMessageItem(item)),
      position: () => (this.isLow && this.findPlaceInRoom()) || STYLE.positions[position],
      isLow: this.isLow,
      direction: HORIZONTAL,
      delay: 0,
      person: 'worker',
      shortAnimations: true,
    });
    this.addChild(this.current);
    this.current.display();
    this.fitCurrent();
  }

  private findPlaceInRoom(): AlignmentRule | undefined {
    const { current, findRoom, height } = this;
    const room = findRoom?.();
    if (!room) return undefined;
    current?.setScale(Math.min(1, (room.top - room.bottom - 2 * STYLE.gap) / current.height));
    return { x: { align: 'center' }, y: { align: 'center', dy: (room.bottom + room.top - height) / 2 } };
  }

  fitCurrent(): void {
    if (!this.current) return;
    const width = vandrel.resolution.isHorizontal()
      ? WIDTH_SHARE * this.width
      : Math.max(STYLE.minWidth, this.width - STYLE.widthMargin);
    if (!this.isLow) fitToBox(this.current, { width });
    this.current.updatePosition();
  }

  convertMessageItem(item: HintItem): string | Node {
    if ('text' in item) return item.text;
    const { icon } = item;
    this.iconHeight ??= ICON_LINES * generateOnlyText('12345', FONTS.FORCE_MESSAGE_TEXT).height;
    fitToBox(icon, { height: this.iconHeight });
    if (icon instanceof Spine) icon.clearTrack(0);
    icon.setLocalZOrder(1);
    return icon;
  }

  hideHint(): void {
    this.current?.remove();
    this.current = undefined;
  }

  removeHint(): void {
    this.current?.removeFromParent();
    this.current = undefined;
  }
}
