import { InitByType } from '../core/startHooks';
import { levels } from '../vandrel';
import { CookieJar } from './CookieJar';
import { GameSaver } from './GameSaver';
import { registerMapMove } from './map/hoseMoveNext';

InitByType.board = () => {
  levels.gameSaver = new GameSaver();
  levels.cookieJar = new CookieJar();
  registerMapMove();
};
