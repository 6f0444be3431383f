import { type FrameHandle, type Point, type Size, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { type PaddingLike, padding } from '../../core/geometry';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { resolveOptions } from '../../scenes/prefabs/references';
import { findFont } from '../../ui/styles/fonts';
import { ask, type ItemValue, type MenuBarItem } from './MenuBarItem';
import { MenuBarTextView } from './MenuBarTextView';

interface Settings {
  item: MenuBarItem;
  amountFont: string;
  bg: Size & { padding: PaddingLike; timerHeight: number };
  icon: Point & { scale: number };
  textDx: number;
  colored?: boolean;
  plusButtonOffset: Point;
  premiumStickerTextPadding: number;
  timerSize: Size;
}

/** What the prefab of a counter asks: which parts it has, and where they stand. The icon lies half over the plate. */
export abstract class MenuBarItemSource extends ScriptComponent<Record<keyof Settings, unknown>> {
  declare settings: Settings;
  declare item: MenuBarItem;
  /** The one that is shown, which waits for rewards in flight. */
  declare lastValue: ItemValue;

  static valueToString({ amount, total }: ItemValue): string {
    return total === undefined ? `${amount}` : `${amount}/${total}`;
  }

  override onCreate(): void {
    this.settings = resolveOptions(this.options, this.context);
    this.item = this.settings.item;
  }

  // Places

  getIconWidth(): number {
    return new Sprite(this.getIcon()).width * this.settings.icon.scale;
  }
  getSize(): Size {
    const { width, height } = this.settings.bg;
    return { width: width + this.getIconWidth() / 2, height };
  }
  getBgSize(): Size {
    const { width, height } = this.settings.bg;
    return { width, height };
  }
  getTimerBgSize(): Size {
    const { width, timerHeight } = this.settings.bg;
    return { width, height: timerHeight };
  }
  /** Place of the plate's upper right corner: with a timer it grows downwards. */
  getBgPosition(): Point {
    const { width, height } = this.getSize();
    return { x: width, y: height };
  }
  /** In the plate, under the number. */
  getTimerPosition(): Point {
    const { bg, timerSize } = this.settings;
    return {
      x: this.getTextPosition().x - this.getIconWidth() / 2,
      y: (bg.timerHeight - bg.height + timerSize.height) / 2,
    };
  }
  getIconPosition(): Point {
    const { icon, bg } = this.settings;
    return { x: this.getIconWidth() / 2 + icon.x, y: bg.height / 2 + icon.y };
  }
  getTextSize(): Size {
    const { icon, bg } = this.settings;
    const { top, right, bottom } = padding(bg.padding);
    return { width: bg.width - this.getIconWidth() / 2 - icon.x - right, height: bg.height - top - bottom };
  }
  getTextPosition(): Point {
    const { icon, bg, textDx } = this.settings;
    const { width, height } = this.getTextSize();
    return {
      x: this.getIconWidth() + icon.x + width / 2 + textDx,
      y: height / 2 + padding(bg.padding).bottom,
    };
  }
  getPlusButtonPosition(): Point {
    const { icon, plusButtonOffset } = this.settings;
    return { x: this.getIconWidth() + icon.x + plusButtonOffset.x, y: plusButtonOffset.y };
  }
  getPremiumStickerTextSize(): Partial<Size> {
    const { width } = new Sprite(bundles.menubar!.frames.premium_sticker);
    return { width: width - 2 * this.settings.premiumStickerTextPadding };
  }

  // Parts

  getIcon(): FrameHandle | undefined {
    return ask(this.item.config.icon);
  }
  createAmount(): MenuBarTextView {
    const text = new MenuBarTextView(findFont(this.settings.amountFont)!, this.settings.colored);
    text.setDimensions(this.getTextSize());
    text.setHighlightTotal(this.isTotalHighlighted());
    text.setString(MenuBarItemSource.valueToString(this.lastValue));
    text.setVisible(!this.hasTotalIcon());
    return text;
  }
  isTotalHighlighted(): boolean {
    return Boolean(this.item.config.highlightTotal?.());
  }
  getTotalIcon(): FrameHandle | undefined {
    return ask(this.item.config.totalIcon);
  }
  hasTotalIcon(): boolean {
    return Boolean(this.getTotalIcon());
  }
  hasPlusButton(): boolean {
    return this.item.plusButton;
  }
  hasAttention(): boolean {
    return Boolean(this.item.attention);
  }
  hasPremiumSticker(): boolean {
    return this.item.getSticker() === 'premium';
  }
  hasTimer(): boolean {
    return Boolean(this.item.timer);
  }
  hasNoTimer(): boolean {
    return !this.hasTimer();
  }
  hasImageTimer(): boolean {
    return !this.item.timerTTF;
  }
  hasTTFTimer(): boolean {
    return this.item.timerTTF;
  }

  // For the plus button

  canActionNow(): boolean {
    return this.item.canActionNow();
  }
  action(): void {
    this.item.action();
  }
}
