/**
 * Maps of another kind: moved by hand, with stories between the episodes, with pictures that take time to load. The
 * app's script goes without this file.
 */
import { vandrel } from '../../vandrel';
import { animateHintFly } from './animateHintFly';
import { CloudsAnimation } from './CloudsAnimation';
import { DraggedPagingScrollView } from './DraggedPagingScrollView';
import { LevelRewardView } from './LevelRewardView';
import { StartEpisodeWindow } from './StartEpisodeWindow';

declare module '../../vandrel' {
  interface Optionals {
    animateHintFly?: typeof animateHintFly;
  }
}

Object.assign(vandrel, {
  animateHintFly,
  CloudsAnimation,
  DraggedPagingScrollView,
  LevelRewardView,
  StartEpisodeWindow,
});
