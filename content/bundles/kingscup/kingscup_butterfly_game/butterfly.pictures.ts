/*
 * Butterfly parts at 110, the size both skeletons here rig, with light and sparks.
 */
import { butterflyParts } from '../../../kit/butterfly';
import { shine, spark } from '../../../kit/sparkles';

export default { ...butterflyParts(110), light_png: shine(150), spark_png: spark(40) };
