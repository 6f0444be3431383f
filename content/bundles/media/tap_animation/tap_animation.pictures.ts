/*
 * Draws the ring and the spark shown where the player taps.
 */
import { ring, spark } from '../../../kit/sparkles';

export default { tap_ring_png: ring(90), tap_spark_png: spark(30) };
