import { chest } from './skeletons';

export default chest('chest', 1);
