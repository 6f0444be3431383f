import type { Node } from '#engine';
import { vandrel } from '../../vandrel';
import type { PackStyle, PackView } from './companions';

export interface OfferOptions {
  text?: string;
  onClicked?: () => void;
  offerType?: number;
  /** Holds the skeletons of the pack. */
  bundle?: string;
  badgeText?: string;
  /** From the middle of the scene to where the pack may begin. */
  positioningStartOffset?: number;
}

const ZORDER = 2;

/** Shows an offer next to a window: as a pack where there is room for it, else as a button. */
export class WindowOffer {
  readonly positioningStartOffset: number;
  packView?: PackView;
  offerButton?: Node;
  shown = false;
  expired = false;

  constructor(
    readonly parentNode: Node,
    readonly options: OfferOptions,
  ) {
    this.positioningStartOffset = options.positioningStartOffset ?? 0;
    const { PackOfferComponent } = vandrel;
    if (PackOfferComponent.checkBundles(options.bundle)) {
      this.packView = new PackOfferComponent(options);
      parentNode.addChild(this.packView, ZORDER);
    }
    this.updatePackPosition();
    if (!this.isPackVisible()) this.addOfferButton();
  }

  private get packStyle(): PackStyle {
    return vandrel.PackOfferComponent.getStyles(this.options);
  }

  updatePackPosition(): void {
    if (!this.packView) return;
    const { offsetX, offsetY } = this.packStyle;
    const { resolution } = vandrel;
    const dx = resolution.getSceneSize().width / 2 + this.positioningStartOffset + offsetX;
    const dy = offsetY - resolution.getSafePadding().bottom;
    this.packView.setAlignment({ x: { align: 'left', dx }, y: { align: 'bottom', dy } });
  }

  isPackVisible(): boolean {
    const { packView } = this;
    if (!packView) return false;
    const { spaceRequired, visibleResolutionModes } = this.packStyle;
    const needed = packView.x + (packView.pack.width / 2) * (spaceRequired / 100);
    const { resolution } = vandrel;
    return needed < resolution.getSceneSize().width && visibleResolutionModes.includes(resolution.mode);
  }

  update(animated?: boolean): void {
    if (this.expired) return;
    this.updatePackPosition();
    if (this.shown && this.isPackVisible()) this.packView!.show(animated);
    else this.packView?.hide(animated);
    if (this.shown && !this.isPackVisible()) this.addOfferButton();
    else this.removeOfferButton();
  }

  createOfferButton() {
    return new vandrel.OfferButtonComponent(this.options);
  }

  addOfferButton(): void {
    if (this.offerButton) return;
    const button = this.createOfferButton();
    this.offerButton = button;
    this.parentNode.addChild(button, ZORDER);
    button.show();
  }

  removeOfferButton(): void {
    this.offerButton?.removeFromParent();
    this.offerButton = undefined;
  }

  show(): void {
    this.shown = true;
    this.update(true);
  }

  hide(instant?: boolean): void {
    this.shown = false;
    this.update(!instant);
  }

  /** What the window's content keeps clear of. */
  getOverlapNode(): Node | undefined {
    return this.offerButton ?? this.packView?.getOverlapNode();
  }

  expireOffer(): void {
    this.expired = true;
    this.removeOfferButton();
    this.packView?.removeFromParent();
    this.packView = undefined;
  }
}
