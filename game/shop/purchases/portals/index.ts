/** For Apple's stores. The others give back purchases by themselves. */
import { vandrel } from '../../../vandrel';
import { Restore } from './Restore';

vandrel.Restore = Restore;
