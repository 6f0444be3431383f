/*
 * Draws the flash and the spark that the play button's transition uses.
 */
import { shine, spark } from '../../../kit/sparkles';

export default { play_flash_png: shine(160), flash_spark_png: spark(44) };
