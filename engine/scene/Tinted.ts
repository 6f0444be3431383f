/*
 * Keeps two values for opacity and two for colour: the one set on the node, stored as given, and
 * the one shown, which is the clamped own value scaled by the parent's shown value if that parent
 * cascades. Setters change the own value, recompute the shown one and, where this node cascades,
 * go down into both child lists. The descent ends wherever a shown value stays the same. A changed
 * shown value asks for a redraw through `changes.picture`.
 */
import { changes } from './changes';
import type { Color } from './geometry';
import { Located } from './Located';
import type { Node } from './Node';

/** Opacity and colour: a node's own, and what its ancestors that pass theirs on leave of it. */
export class Tinted extends Located {
  readonly children: Node[] = [];
  readonly protectedChildren: Node[] = [];
  /** Colours are multiplied by opacity before they are drawn, as premultiplied textures need it. */
  _opacityModifyRGB = false;

  private _opacity = 255;
  private _displayedOpacity = 255;
  private readonly _color: Color = { r: 255, g: 255, b: 255 };
  private readonly _displayedColor: Color = { r: 255, g: 255, b: 255 };
  private _cascadeOpacity = false;
  private _cascadeColor = false;

  get opacity(): number {
    return this._opacity;
  }
  set opacity(opacity: number) {
    this.setOpacity(opacity);
  }
  get displayedOpacity(): number {
    return this._displayedOpacity;
  }
  /**
   * A copy: writing to its parts does not tint the node, only assigning a whole colour does.
   */
  get color(): Color {
    return { ...this._color };
  }
  set color(color: Color) {
    this.setColor(color);
  }
  /**
   * The live object, rewritten in place by later updates; copy it to keep a value.
   */
  get displayedColor(): Readonly<Color> {
    return this._displayedColor;
  }
  get cascadeOpacityEnabled(): boolean {
    return this._cascadeOpacity;
  }
  set cascadeOpacityEnabled(on: boolean) {
    if (this._cascadeOpacity === on) return;
    this._cascadeOpacity = on;
    // The flag has to be set by now, since children read it from their parent. Switching it off
    // brings them back to their own opacity.
    this.forEachChild(updateOpacity);
  }
  get cascadeColorEnabled(): boolean {
    return this._cascadeColor;
  }
  set cascadeColorEnabled(on: boolean) {
    if (this._cascadeColor === on) return;
    this._cascadeColor = on;
    this.forEachChild(updateColor);
  }

  setOpacity(opacity: number): void {
    if (this._opacity === opacity) return;
    this._opacity = opacity;
    this.updateDisplayedOpacity();
  }
  getOpacity(): number {
    return this._opacity;
  }
  setColor({ r, g, b }: Color): void {
    const own = this._color;
    if (own.r === r && own.g === g && own.b === b) return;
    own.r = r;
    own.g = g;
    own.b = b;
    this.updateDisplayedColor();
  }
  getColor(): Color {
    return this.color;
  }
  setCascadeOpacityEnabled(on: boolean): void {
    this.cascadeOpacityEnabled = on;
  }
  setCascadeColorEnabled(on: boolean): void {
    this.cascadeColorEnabled = on;
  }
  /**
   * Reaches the nodes that are below at the time of the call; those added later keep their own
   * setting.
   */
  setCascadeOpacityEnabledRecursively(): void {
    this.cascadeOpacityEnabled = true;
    this.forEachChild((child) => child.setCascadeOpacityEnabledRecursively());
  }
  setRecCascadeColorEnabled(): void {
    this.cascadeColorEnabled = true;
    this.forEachChild((child) => child.setRecCascadeColorEnabled());
  }

  /**
   * Reads the parent as it is now, so it has to run again after a change of parent.
   */
  updateDisplayedOpacity(): void {
    const { parent } = this;
    const above = parent?._cascadeOpacity ? parent._displayedOpacity : 255;
    // An own 300 below a cascading parent shown at 51 gives 255 * 51 / 255 = 51. The result is not
    // rounded.
    const shown = (toByte(this._opacity) * above) / 255;
    // Going from 300 to 280 under the same parent ends here: both count as 255, so nothing below
    // needs a visit.
    if (shown === this._displayedOpacity) return;
    this._displayedOpacity = shown;
    changes.picture = true;
    // The children read the shown value from this node, so it is stored before they are told.
    if (this._cascadeOpacity) this.forEachChild(updateOpacity);
  }
  updateDisplayedColor(): void {
    const above = this.parent?._cascadeColor ? this.parent._displayedColor : undefined;
    const { _color: own, _displayedColor: shown } = this;
    const r = (toByte(own.r) * (above?.r ?? 255)) / 255;
    const g = (toByte(own.g) * (above?.g ?? 255)) / 255;
    const b = (toByte(own.b) * (above?.b ?? 255)) / 255;
    if (r === shown.r && g === shown.g && b === shown.b) return;
    shown.r = r;
    shown.g = g;
    shown.b = b;
    changes.picture = true;
    // Runs with the new parts already in place, and before any child is updated.
    this.displayedColorChanged();
    if (this._cascadeColor) this.forEachChild(updateColor);
  }
  /** For nodes that keep a tinted copy of their picture. */
  protected displayedColorChanged(): void {}

  protected forEachChild(visit: (child: Node) => void): void {
    const { children, protectedChildren } = this;
    for (let i = 0; i < children.length; i++) visit(children[i]!);
    for (let i = 0; i < protectedChildren.length; i++) visit(protectedChildren[i]!);
  }
}

/** Easings swing beyond their ends, and a vertex's colour would turn over there: a full fade would flash. */
function toByte(part: number): number {
  // NaN fails the comparison too and becomes 0.
  return part > 0 ? Math.min(part, 255) : 0;
}

function updateOpacity(child: Node): void {
  child.updateDisplayedOpacity();
}
function updateColor(child: Node): void {
  child.updateDisplayedColor();
}
