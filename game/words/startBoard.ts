import { addEntry } from '../core/addEntry';
import { InitByType } from '../core/startHooks';
import { levels } from '../vandrel';
import { CookieJar } from './jar/CookieJar';
import { registerMapMove } from './map/hoseMoveNext';

addEntry(InitByType, 'board', () => {
  levels.cookieJar = new CookieJar();
  registerMapMove();
});
