/*
 * Paints a laid-out text onto a canvas and describes its look as a key for sharing pictures. Lines
 * come from the layout, which must be up to date for this label and pixel ratio; strokes and fills
 * go first, then one shadow is put behind the finished letters. Colours pass through the tint on
 * their way to the canvas.
 */
import type { Color } from '../scene/geometry';
import { type LaidOutLabel, TEXT_ALIGNMENT_LEFT, TEXT_ALIGNMENT_RIGHT, type TextLayout } from './TextLayout';

export interface DrawnLabel extends LaidOutLabel {
  readonly fillColor: Color;
  readonly horizontalAlignment: number;
  readonly verticalAlignment: number;
  readonly _strokeOpacity: number;
  readonly _isRTL: boolean;
}

/**
 * Indexed by the TEXT_ALIGNMENT constants, so the order must match theirs.
 */
const ALIGNMENTS: CanvasTextAlign[] = ['left', 'center', 'right'];

/** Draws the laid-out lines onto a canvas that is as large as the layout. */
export function drawText(
  context: CanvasRenderingContext2D,
  label: DrawnLabel,
  layout: TextLayout,
  pixelRatio: number,
  tint: Color,
): void {
  const { stroke, shadow, horizontalAlignment } = label;
  const innerWidth = layout.width - layout.outerWidth;
  // The origin is the lower left corner of the inner area, from which `findBaselines` counts
  // upwards in negative numbers.
  context.setTransform(1, 0, 0, 1, layout.outerWidth / 2, layout.height - layout.outerHeight / 2);
  context.font = layout.font;
  context.fillStyle = colorText(label.fillColor, tint, 1);
  if (stroke) {
    context.lineJoin = 'round';
    // A stroke is centred on the outline: doubled, it reaches `stroke.size` outwards, the room the
    // layout keeps on each side.
    context.lineWidth = 2 * stroke.size * pixelRatio;
    context.strokeStyle = colorText(stroke.color, tint, label._strokeOpacity);
  }
  context.textBaseline = 'alphabetic';
  context.textAlign = ALIGNMENTS[horizontalAlignment]!;
  context.direction = label._isRTL ? 'rtl' : 'ltr';
  const x =
    horizontalAlignment === TEXT_ALIGNMENT_LEFT
      ? 0
      : horizontalAlignment === TEXT_ALIGNMENT_RIGHT
        ? innerWidth
        : innerWidth / 2;
  const baselines = layout.findBaselines(label, label.verticalAlignment, pixelRatio);
  layout.lines.forEach((line, index) => {
    // Stroke before fill, or its inner half would cover the letter.
    if (stroke) context.strokeText(line, x, baselines[index]!);
    context.fillText(line, x, baselines[index]!);
  });
  if (shadow) castShadow(context, shadow, pixelRatio, tint);
}

/** The same for labels that `drawText` draws alike. */
export function describeLook(label: DrawnLabel, { font, lines, width, height }: TextLayout): string {
  // Tint and pixel ratio are left out: `Label` shares only pictures tinted white, and passes the
  // ratio beside this key.
  const paint = [label.fillColor, label.stroke, label._strokeOpacity, label.shadow];
  const places = [label.horizontalAlignment, label.verticalAlignment, label.lineHeight, label._isRTL];
  return JSON.stringify([font, lines, width, height, paint, places]);
}

/** One shadow of all that is drawn. Letters that cast their own would cast it on their stroke and neighbours. */
function castShadow(
  context: CanvasRenderingContext2D,
  { color, offset, blur }: NonNullable<LaidOutLabel['shadow']>,
  pixelRatio: number,
  tint: Color,
): void {
  const { canvas } = context;
  context.setTransform(1, 0, 0, 1, 0, 0);
  context.globalCompositeOperation = 'destination-over';
  context.shadowColor = colorText(color, tint, (color.a ?? 255) / 255);
  context.shadowBlur = blur * pixelRatio;
  // The copy that casts it stands beside the canvas.
  context.shadowOffsetX = offset.x * pixelRatio + canvas.width;
  // Offsets point up, canvas coordinates down: -3 at ratio 2 becomes 6 pixels lower.
  context.shadowOffsetY = -offset.y * pixelRatio;
  // The copy lies wholly outside on the left, so only its shadow lands here, behind the letters:
  // with width 116 and an offset of 2 pixels, -116 + 118 = 2.
  context.drawImage(canvas, -canvas.width, 0);
}

function colorText(color: Color, tint: Color, opacity: number): string {
  // A white tint leaves a colour as it is; 200 under a tint of 128 becomes 100.
  const [r, g, b] = [color.r * tint.r, color.g * tint.g, color.b * tint.b].map((c) => Math.trunc(c / 255));
  return `rgba(${r},${g},${b},${opacity})`;
}
