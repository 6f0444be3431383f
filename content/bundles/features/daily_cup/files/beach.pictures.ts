/*
 * Draws the daily cup background, a wide beach in golden light.
 */
import { wideMapBeach } from '../../../../kit/beaches';
import { LIGHTS } from '../../../../kit/scene';

export default { daily_cup_bg: wideMapBeach(LIGHTS.golden) };
