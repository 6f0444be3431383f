import { Panel } from './Panel';

new Panel();
