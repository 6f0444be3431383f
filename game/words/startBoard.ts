import { addEntry } from '../core/addEntry';
import { InitByType } from '../core/startHooks';
import { levels, vandrel } from '../vandrel';
import { CookieJar } from './jar/CookieJar';
import './map/hoseMoveNext';
import { BoardTutorial } from './tutorials/BoardTutorial';

addEntry(InitByType, 'board', () => {
  levels.cookieJar = new CookieJar();
  vandrel.tutorial.register(BoardTutorial());
});
