/** For the maker's other games. The app's script goes without this file. */
import { vandrel } from '../../vandrel';
import { Smile } from './Smile';
import { WebWorker } from './WebWorker';

Object.assign(vandrel, { Smile, WebWorker });
