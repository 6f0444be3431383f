/**
 * Maps of another kind: moved by hand, with stories between the episodes, with pictures that take time to load. The
 * app's script goes without this file.
 */
import { vandrel } from '../../vandrel';
import { CloudsAnimation } from './CloudsAnimation';
import { DraggedPagingScrollView } from './DraggedPagingScrollView';
import { LevelRewardView } from './LevelRewardView';
import { StartEpisodeWindow } from './StartEpisodeWindow';

Object.assign(vandrel, {
  CloudsAnimation,
  DraggedPagingScrollView,
  LevelRewardView,
  StartEpisodeWindow,
});
