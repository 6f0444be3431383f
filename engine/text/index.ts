export { splitAtBreaks } from './breakLine';
export { type FontMetrics, getFontProperties, METRICS_STRING } from './fontMetrics';
export { Label, type LabelOptions } from './Label';
export {
  TEXT_ALIGNMENT_CENTER,
  TEXT_ALIGNMENT_LEFT,
  TEXT_ALIGNMENT_RIGHT,
  VERTICAL_TEXT_ALIGNMENT_BOTTOM,
  VERTICAL_TEXT_ALIGNMENT_CENTER,
  VERTICAL_TEXT_ALIGNMENT_TOP,
} from './TextLayout';
