/*
 * Answers the questions of the icon's prefab: which parts to build, with which picture, text, size
 * and position. The answers come from the model and the resolved settings and are worked out at
 * the time of asking, so a rebuilt part picks up the current state. `onCreate` has to run first,
 * because it sets both. Title and timer share one place, and the title wins. Loading the module
 * also adds the icon's font styles to the shared table.
 */
import { type Color, type FrameHandle, originalSizeOf, type Point, type Size } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { addEntries } from '../../core/addEntry';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import { resolveOptions } from '../../scenes/prefabs/references';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle, ON_ANY_GROUND } from '../../ui/styles/fonts';
import { vandrel } from '../../vandrel';
import { FakeSideBarIcon, type SideBarIcon } from './SideBarIcon';

/**
 * Makes the new keys known to the type checker; the values are added at run time by the call
 * below.
 */
declare module '../../ui/styles/fonts' {
  interface Fonts {
    SIDEBAR_ICON_TEXT: FontStyle;
    SIDEBAR_ICON_PLACE: FontStyle;
    SIDEBAR_ICON_PROGRESS: FontStyle;
  }
}

addEntries(FONTS, {
  SIDEBAR_ICON_TEXT: { size: 32, color: COLORS.WHITE, name: 'nostroke' },
  SIDEBAR_ICON_PLACE: { size: 30, color: COLORS.WHITE, name: 'nostroke' },
  SIDEBAR_ICON_PROGRESS: { ...ON_ANY_GROUND, size: 26 },
});

interface Settings {
  model: SideBarIcon;
  /** What is absent is the picture's own. */
  bg: Partial<Size>;
  layout: { progress: Point & { withTitleY: number } };
  lockColor: Color;
  disabledColor: Color;
  titleTextSize: Size;
}

/** What the prefab of a side bar icon asks. */
export class SideBarIconSource extends ScriptComponent<Record<keyof Settings, unknown>> {
  /**
   * `declare` creates no field at run time, so nothing is here before `onCreate` assigns it.
   */
  declare settings: Settings;
  declare model: SideBarIcon;

  override onCreate(): void {
    this.settings = resolveOptions(this.options, this.context);
    this.model = this.settings.model;
  }

  isReal(): boolean {
    return !(this.model instanceof FakeSideBarIcon);
  }
  getBgImage(): FrameHandle {
    return vandrel.skins.getSlot('sidebarBg') ?? bundles.sidebar!.frames.icon_bg!;
  }
  getSize(): Partial<Size> {
    if (!this.isReal()) return {};
    const { width, height } = originalSizeOf(this.getBgImage().getSpriteFrame()!);
    // Each side falls back by itself, and 0 counts as absent. A setting of width 120 alone with a
    // picture of 150 by 140 gives 120 by 140.
    return { width: this.settings.bg.width || width, height: this.settings.bg.height || height };
  }
  hasIcon(): boolean {
    return this.getIconJson() !== undefined;
  }
  getIconJson(): VirtualJson | undefined {
    return this.model.getSideBarIcon()?.json;
  }
  isLocked(): boolean {
    return Boolean(this.model.locked);
  }
  hasTitle(): boolean {
    return Boolean(this.model.title);
  }
  getTitle(): string | undefined {
    return this.model.title;
  }
  hasTitleIcon(): boolean {
    return this.model.titleIcon !== undefined;
  }
  getTitleIcon(): FrameHandle | undefined {
    return this.model.titleIcon;
  }
  hasTimer(): boolean {
    // A title suppresses the timer, and a model without a left time counts as having 0 left.
    return !this.hasTitle() && (this.model.getLeftTime() ?? 0) > 0;
  }
  getLeftTime(): number {
    // Held at 0 once the deadline has passed, so the timer never sees a negative time.
    return Math.max(0, this.model.deadline - Date.now());
  }
  onTimerFinish(): void {
    this.model.resetState();
  }
  hasTitleBg(): boolean {
    return this.hasTitle() || this.hasTimer();
  }
  getTitleTextSize(): Size {
    return this.settings.titleTextSize;
  }
  hasPlace(): boolean {
    // A place of 0 counts as none, just like an undefined one.
    return Boolean(this.model.place);
  }
  getPlace(): string {
    // Ask `hasPlace` first: a missing place would come out as the word "undefined".
    return String(this.model.place);
  }
  /** Wide enough for a word. */
  getPlaceSize(): Partial<Size> {
    // "12" keeps its natural size, while "1st" with its three characters takes the width of the
    // title.
    return this.getPlace().length > 2 ? { width: this.settings.titleTextSize.width } : {};
  }
  hasProgress(): boolean {
    return this.model.progress !== undefined;
  }
  getProgressPrefab(): VirtualJson {
    return this.model.progress?.prefab ?? bundles.sidebar!.jsons.sidebar_progress_prefab_json!;
  }
  /** In the title's place, or just above it. */
  getProgressPosition(): Point {
    const { x, y, withTitleY } = this.settings.layout.progress;
    // Depends on the title and the timer at this moment, so it has to be asked again when either
    // of them comes or goes.
    return { x, y: this.hasTitleBg() ? withTitleY : y };
  }
  hasAttention(): boolean {
    return this.model.getAttention();
  }
  getAttentionFrame(): FrameHandle | undefined {
    return this.model.getAttentionCounterFrame?.();
  }
}
