import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('lightning_png');
