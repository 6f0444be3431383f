export { ScoreBar } from './ScoreBar';
export { ScoreBarAvatar } from './ScoreBarAvatar';
export { ScoreBarRewardWindow } from './ScoreBarRewardWindow';
export { ScoreBarView } from './ScoreBarView';
