/*
 * Runs one day's card. The property source reads the day, the stage and the selected day once,
 * when it is built, and its getters feed the prefab. Later changes do not arrive by themselves:
 * the controller writes them to the source first and then alters the nodes to match.
 */
import type { Size } from '#engine';
import { ComponentMap, Messages, PrefabBuilder, ScriptComponent, type Spine, UI, vandrel } from '#game';

/** Days count from 0. */
export const nameDay = (key: string, day: number, separator = ' ') =>
  Messages.get(key, { day: day + 1, separator }).trim();

export class SupplyDayPropertySource extends ScriptComponent<{
  day: unknown;
  stage: unknown;
  selectedDay: unknown;
  size: unknown;
  /** The key of its text. */
  title: string;
  lineBreak?: unknown;
  titleFont: unknown;
  lineHeight?: unknown;
}> {
  static readonly TITLE_WIDTH_RATIO = 0.85;

  readonly day = PrefabBuilder.resolveProperty<number>(this.options.day, this.context);
  /**
   * Not readonly, as the controller raises it when this day's parcel opens.
   */
  stage = PrefabBuilder.resolveProperty<number>(this.options.stage, this.context);
  selectedDay = PrefabBuilder.resolveProperty<number>(this.options.selectedDay, this.context);

  isUsed(): boolean {
    // The stage counts delivered days: at stage 3 the days 0, 1 and 2 are used and day 3 is next.
    return this.stage > this.day;
  }

  isSelected(): boolean {
    return this.selectedDay === this.day;
  }

  getBoxAnimationName(): string {
    // Being used wins over being selected, so a delivered day keeps its tick.
    if (this.isUsed()) return 'bought';
    return this.isSelected() ? 'selected' : 'idle';
  }

  getBoxAnimation(): { name: string; loop: boolean } {
    return { name: this.getBoxAnimationName(), loop: false };
  }

  getBoxSkin(): string {
    // Skins count from 1, so day 0 wears day1.
    return `day${this.day + 1}`;
  }

  showTitle(): boolean {
    return !this.isUsed();
  }

  getTitle(): string {
    const { title, lineBreak } = this.options;
    return nameDay(title, this.day, PrefabBuilder.resolveProperty(lineBreak, this.context) ? '\n' : ' ');
  }

  getTitleFitTo(): Partial<Size> {
    const { width } = PrefabBuilder.resolveProperty<Size>(this.options.size, this.context);
    // Only the width is bound: a card 180 wide leaves 153 for the title.
    return { width: SupplyDayPropertySource.TITLE_WIDTH_RATIO * width };
  }

  getTitleFont(): object {
    const { options, context } = this;
    const font = PrefabBuilder.resolveFont(options.titleFont, context)!;
    const lineHeight = PrefabBuilder.resolveProperty<number | null>(options.lineHeight, context);
    // Spreads into a new object, so the resolved font itself keeps its line height.
    return lineHeight ? { ...font, lineHeight } : font;
  }
}

export class SupplyDayController extends ScriptComponent<{ onSelect: unknown }> {
  get source(): SupplyDayPropertySource {
    return ComponentMap.get(this.node, SupplyDayPropertySource)!;
  }

  private get box(): Spine {
    return this.node.getChildByName('box') as Spine;
  }

  override onReady(): void {
    const { node, source } = this;
    const select = PrefabBuilder.resolveCallback<(day: number) => void>(this.options.onSelect, this.context);
    // Reads the source when called, so a card stops answering as soon as it is selected or used.
    const filter = () => !source.isUsed() && !source.isSelected();
    UI.applyHover(node, { filter });
    UI.onClick(node, () => select(source.day), { filter, effect: 'suppliessale.window.box.click' });
  }

  selectDay(day: number): void {
    const { source } = this;
    const wasSelected = source.isSelected();
    source.selectedDay = day;
    // Every card gets the call, but only the one losing and the one gaining the selection go on;
    // the others must not restart their animation.
    if (source.isSelected() === wasSelected) return;
    this.node.getChildByName('selection')!.setVisible(!wasSelected);
    this.box.setAnimation(0, source.getBoxAnimationName(), false);
  }

  receiveRewards(openingZOrder: number, done: () => void): void {
    const { node, source, box } = this;
    // Marks the day as used before the animation, so the card refuses clicks from here on and a
    // later selection shows it as bought.
    source.stage = source.day + 1;
    const zOrder = node.getLocalZOrder();
    // Lifts the card over its neighbours while the lid flies off; the old order returns before
    // done is called.
    node.setLocalZOrder(openingZOrder);
    node.getChildByName('dayTitle')?.removeFromParent();
    vandrel.effects.fire('suppliessale.window.box.open', node);
    box.setAnimation(0, 'open', false);
    box.setCompleteListenerOnce(() => {
      node.setLocalZOrder(zOrder);
      done();
    });
  }
}
