/*
 * Draws the glow, spark and star that the exclamation's skeleton names.
 */
import { shine, spark, star } from '../../../kit/sparkles';

export default {
  exclamation_shine_png: shine(96),
  exclamation_spark_png: spark(48),
  exclamation_star_png: star(56),
};
