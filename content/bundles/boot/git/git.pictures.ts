import { toolButtons } from '../../../kit/toolButtons';

export default toolButtons('#FFD9B8', '#F2B986');
