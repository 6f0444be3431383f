import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('compass_png');
