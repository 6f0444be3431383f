/*
 * Supplies the wide beach in morning light as the map's background.
 */
import { wideMapBeach } from '../../../../kit/beaches';
import { LIGHTS } from '../../../../kit/scene';

export default { background: wideMapBeach(LIGHTS.morning) };
