/*
 * Supplies the beach for the vertical map background in morning light.
 */
import { mapBeach } from '../../../../kit/beaches';
import { LIGHTS } from '../../../../kit/scene';

export default { background: mapBeach(LIGHTS.morning) };
