import { toolButtons } from '../../../kit/toolButtons';

export default toolButtons('#F1F5F8', '#C5D6E2');
