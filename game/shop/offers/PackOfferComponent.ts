/*
 * Draws an animated pack with a tap hint, to stand beside another window and pass clicks on to the
 * `onClicked` of its options. The offer's type picks a look once, at construction, and both the
 * hint and the pack are built from it. The component begins hidden; `show` and `hide` either
 * switch its visibility or run an animation and then restore the resting position and scale.
 * `checkBundles` and `getStyles` can be asked before there is an instance.
 */
import { type Action, type AlignmentRule, CallFunc, color, Node, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { overrideStyles } from '../../bundles/styleOverrides';
import { addEntries } from '../../core/addEntry';
import { Spine } from '../../media/Spine';
import { StandartAnimations } from '../../media/StandartAnimations';
import { WideMode } from '../../media/WideMode';
import type { PackStyle, PackView } from '../../scenes/windows/companions';
import type { OfferOptions } from '../../scenes/windows/WindowOffer';
import { finishMovement } from '../../scenes/windows/windowAnimations';
import { applyHover, onClick } from '../../ui/input/pointers';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { vandrel } from '../../vandrel';
import { TileBadge } from '../window/TileBadge';
import { Offers } from './Offers';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    DARK_PACK_BUTTON_TEXT: FontStyle;
    LIGHT_PACK_BUTTON_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  DARK_PACK_BUTTON_TEXT: {
    size: 70,
    color: color(182, 99, 52),
    shadow: { color: color(126, 70, 37), direction: { width: 0, height: 2 }, blur: 1 },
  },
  LIGHT_PACK_BUTTON_TEXT: {
    size: 70,
    color: COLORS.LIGHT_TEXT_COLOR,
    stroke: DECORATORS.LIGHT_TEXT_STROKE,
    shadow: DECORATORS.LIGHT_TEXT_SHADOW,
  },
});

interface Look {
  pack: PackStyle & {
    /** The caption of the tap hint. */
    title?: (AlignmentRule & { width: number }) | false;
    badge?: AlignmentRule & { rotation?: number; largeFont?: boolean; scale?: number };
    hoverRays?: { position: AlignmentRule };
  };
  tap: AlignmentRule & { rotation: number; animation: AlignmentRule; scaleX?: number; zIndex?: number };
  /** The window keeps clear of the pack. */
  isOverlapNode?: boolean;
}

/**
 * Serves each type without a look of its own. The offsets, `visibleResolutionModes` and
 * `spaceRequired` are not read by this class but go out through `getStyles`.
 */
const BASE: Look = {
  pack: {
    offsetX: -50,
    offsetY: 100,
    title: { x: { align: 'center', dx: -17 }, y: { align: 'center', dy: 24 }, width: 200 },
    visibleResolutionModes: [WideMode.SQUARE, WideMode.HORIZONTAL],
    spaceRequired: 0,
  },
  tap: {
    x: { align: 'left', dx: -45 },
    y: { align: 'center', dy: 260 },
    rotation: 0,
    animation: { x: { align: 'left', dx: 0 }, y: { align: 'top', dy: 0 } },
  },
};

const STICKERS = {
  pack: {
    offsetX: 90,
    offsetY: 420,
    title: false,
    badge: {
      x: { align: 'right', dx: -90 },
      y: { align: 'top', dy: 65 },
      rotation: 30,
      largeFont: true,
      scale: 1.35,
    },
    hoverRays: { position: { x: { align: 'center', dx: -40 }, y: { align: 'center' } } },
  },
  tap: {
    x: { align: 'center', dx: 0 },
    y: { align: 'center', dy: -80 },
    scaleX: 1,
    animation: { x: { align: 'center', dx: -10 }, y: { align: 'center', dy: -140 } },
  },
  isOverlapNode: true,
};

const STYLE = defineStyles('PackOfferComponent', {
  ...BASE,
  showFromBottom: { x: 0, y: -200 },
  [Offers.TYPES.STICKERS_PACK]: overrideStyles<Look>(BASE, STICKERS, true),
});

/**
 * A type without an entry, or no type at all, falls back to `STYLE` itself, which carries the
 * fields of `BASE`: 32 finds the stickers look, 28 the base one.
 */
const findLook = ({ offerType }: OfferOptions): Look =>
  (STYLE as Record<number, Look | undefined>)[offerType!] ?? STYLE;

/** A pack beside another window, which leads to its offer. */
export class PackOfferComponent extends Node implements PackView {
  readonly pack: Spine;
  private readonly styles: Look;
  private rays?: Spine;

  constructor(readonly options: OfferOptions) {
    super();
    // Has to come before both builders, which read `this.styles`; `addPack` needs `this.pack` as
    // well.
    this.styles = findLook(options);
    const { jsons } = bundles[options.bundle!]!;
    this.setVisible(false);
    this.addTapHint(new Spine(jsons.pack_tap!));
    this.pack = new Spine(jsons.pack!);
    this.addPack();
  }

  /**
   * To be asked before constructing: the constructor takes the bundle and both jsons for granted,
   * while an unknown name here just gives false.
   */
  static checkBundles(bundle = ''): boolean {
    const { pack, pack_tap } = bundles[bundle]?.jsons ?? {};
    return Boolean(pack && pack_tap);
  }

  static getStyles(options: OfferOptions): PackStyle {
    return findLook(options).pack;
  }

  /**
   * Gives the pack alone, so the tap hint does not count towards the space to be kept clear.
   */
  getOverlapNode(): Node | undefined {
    return this.styles.isOverlapNode ? this.pack : undefined;
  }

  show(isAnimated?: boolean): void {
    // Passed as a function so that the action is built only after `change` has called
    // `finishMovement`.
    this.change(true, isAnimated && (() => StandartAnimations.showUp(this, { move: STYLE.showFromBottom })));
  }

  hide(isAnimated?: boolean): void {
    this.change(false, isAnimated && (() => StandartAnimations.disappear(this)));
  }

  private change(isVisible: boolean, animate?: false | (() => Action)): void {
    if (!animate) {
      this.setVisible(isVisible);
      return;
    }
    // Has to precede the reading of x, y and scale: `putBack` makes these the resting values, and
    // ones taken halfway through a movement would leave the component displaced.
    finishMovement(this);
    const { x, y, scale } = this;
    const putBack = () => {
      this.setPosition(x, y);
      this.setScale(scale);
    };
    this.runAction(new Sequence(animate(), new CallFunc(putBack)));
  }

  private addTapHint(hint: Spine): void {
    const { tap, pack } = this.styles;
    const holder = new Node();
    this.addChild(holder, tap.zIndex);
    holder.setAlignment(tap);
    holder.setRotation(tap.rotation);
    holder.addChild(hint);
    // Mirrored unless the look says otherwise: the base has no `scaleX` and gets -1, the stickers
    // have 1. The caption goes into `holder` rather than `hint`, so it turns with the hint but is
    // not mirrored.
    hint.setScale(tap.scaleX ?? -1, 1);
    hint.setAlignment(tap.animation);
    hint.setAnimation(0, 'animation', true);
    onClick(hint, () => this.press(), { interactiveScale: false });
    if (!pack.title) return;
    const title = generateOnlyText(Messages.get('FeastMissionWindow.tap'), FONTS.DARK_PACK_BUTTON_TEXT);
    title.fitTo(pack.title.width);
    holder.addChild(title);
    title.setAlignment(pack.title);
  }

  private addPack(): void {
    const { pack } = this;
    const { badge: place, hoverRays } = this.styles.pack;
    this.addChild(pack);
    pack.setAnimation(0, 'animation', true);
    if (place) {
      const badge = new TileBadge({
        text: this.options.badgeText,
        rotation: place.rotation ?? 0,
        largeFont: place.largeFont,
      });
      badge.setScale(place.scale ?? 1);
      pack.addChild(badge);
      badge.setAlignment(place);
    }
    // Hovering again while rays exist reuses them. `hoverRays` is set whenever this runs, because
    // the handlers are handed over only when the look has it.
    const onMouseOver = () => {
      this.rays ??= StandartAnimations.rays(pack);
      this.rays.setAlignment(hoverRays!.position);
    };
    applyHover(pack, hoverRays && { onMouseOver, onMouseOut: () => this.closeRays() });
    onClick(pack, () => this.press());
  }

  /**
   * Letting go of the reference at once lets a pointer that returns during the closing animation
   * start new rays instead of reusing the old ones.
   */
  private closeRays(): void {
    this.rays?.setAnimation(0, 'close', false);
    this.rays?.setCompleteListenerRemove();
    this.rays = undefined;
  }

  private press(): void {
    vandrel.effects.fire('ui.button.click', this);
    this.options.onClicked?.();
  }
}
