import './startBoard';

export { Board, type OpenLetterOptions } from './Board';
export type { Position } from './BoardRules';
export { BoardView } from './BoardView';
export { CharView } from './CharView';
export { CookieJar } from './CookieJar';
export { CookieJarView } from './CookieJarView';
export { Current } from './Current';
export { CurrentView } from './CurrentView';
export { Extra } from './Extra';
export { ExtraWindow } from './ExtraWindow';
export { GameSaver } from './GameSaver';
export { GameScene } from './gameScene';
export { HideAnimations } from './HideAnimations';
export { HoseLevel } from './HoseLevel';
export { HoseLocation } from './HoseLocation';
export { CHOOSE_LETTER_FOCUS, KEYPAD_FOCUS, Keypad } from './Keypad';
export { KeypadLetter } from './KeypadLetter';
export { KeypadView } from './KeypadView';
export { Page } from './Page';
export { PagingScroll } from './PagingScroll';
export { STATUSES, type Status } from './statuses';
/** The rest of the game knows it as its game. */
export { WordGame, WordGame as Game, type WordSave } from './WordGame';
export { WordGameSceneComponent } from './WordGameSceneComponent';
export { WordsListComponent } from './WordsListComponent';
