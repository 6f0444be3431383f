import type { AlignmentRule, FrameHandle, PlaceRule } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { PaddingLike } from '../../core/geometry';
import { type Scale9Kind, Scale9Rect } from '../../ui/images';
import { defineStyles } from '../../ui/styles/styles';

type Sides = Exclude<PaddingLike, number | null | undefined>;

/** Lists hold one value for each layout mode: upright, square, wide. */
export interface WindowStyles {
  /** Between the content and the buttons below it. */
  margin: number;
  /** The wood around the paper. Its scale is also that of the background's picture. */
  border?: Sides & { scale: readonly number[] };
  /** Between the border and the content. */
  padding: PaddingLike | readonly PaddingLike[];
  /** Between the title and the content of a window without a frame. */
  titleMargin: number;
  HelpButton: {
    zOrder: number;
    scale: readonly number[];
    position: AlignmentRule;
    /** The button is a part of the title plate. */
    lovesTitle?: boolean;
  };
  BottomButton: { width: number; height: number };
  HomeButton: AlignmentRule;
  minHeight: number;
  minWidth: number;
  windowShowUpAnimation?: { name: string; force?: boolean } | null;
  Background: { image?: FrameHandle; scale9?: Scale9Kind; padding: Sides; opacity?: number };
  Footer: PlaceRule & { margin: number };
  /** How much smaller the boxes are that a speech bubble keeps clear of. */
  BoundingBoxPadding: Sides & { Title: Sides };
  TapToContinue: { padding: Sides };

  noBackground?: boolean;
  closeButton?: boolean;
  Foreground?: { image?: FrameHandle; padding?: PaddingLike; contentPadding?: PaddingLike };
  /** Names of `Decorators`. */
  decors?: Record<string, boolean>;
  /** As high as the free part of the screen allows. */
  alignTop?: boolean;
  CloseButton?: AlignmentRule;
}

export const WINDOW_STYLE = defineStyles('Window', {
  margin: 30,
  border: { scale: [0.8, 1, 1], x: 35, top: 110, bottom: 20 },
  padding: { x: 50, top: 50, bottom: 30 },
  titleMargin: 30,
  HelpButton: {
    zOrder: 1,
    scale: [0.8, 1, 1],
    position: { x: { align: 'left', dx: 70 }, y: { align: 'top', dy: -45 } },
  },
  BottomButton: { width: 200, height: 90 },
  HomeButton: { x: { align: 'right', dx: -40 }, y: { align: 'top', dy: -15 } },
  minHeight: 200,
  minWidth: 240,
  windowShowUpAnimation: { name: 'default', force: false },
  Background: {
    image: bundles.windows?.frames.window_bg_png,
    scale9: Scale9Rect.TwoPixelXY,
    padding: { x: 10, y: 30 },
  },
  Footer: { x: { align: 'center' }, y: { align: 'bottom', dy: 60 }, margin: 20 },
  BoundingBoxPadding: { x: 30, y: 30, Title: { x: 30, y: 30 } },
  TapToContinue: { padding: { bottom: 60 } },
} as WindowStyles);
