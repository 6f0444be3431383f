import { InitByFeature } from '../../core/startHooks';
import { vandrel } from '../../vandrel';
import { PlayButton } from './PlayButton';

export { PlayButton } from './PlayButton';
export { PlayButtonView } from './PlayButtonView';

InitByFeature.playbutton = () => {
  vandrel.playButton = new PlayButton();
};
