/*
 * Makes the button's model at the start of the game; `PlayButtonView` reads it from `vandrel` and
 * needs it there.
 */
import { addEntry } from '../../core/addEntry';
import { InitByFeature } from '../../core/startHooks';
import { vandrel } from '../../vandrel';
import { PlayButton } from './PlayButton';

export { PlayButton } from './PlayButton';
export { PlayButtonView } from './PlayButtonView';

addEntry(InitByFeature, 'playbutton', () => {
  vandrel.playButton = new PlayButton();
});
