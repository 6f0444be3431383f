import { sideIcon } from '../../../kit/sideIcon';

export default sideIcon('butterfly_png');
