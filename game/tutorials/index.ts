export { type FingerOptions, FingerView } from './finger/FingerView';
export type { ForceConfig, ForceOptions } from './forces/ForceConfig';
export { Forces } from './forces/Forces';
export { ForceView } from './forces/ForceView';
export { TextHighlightValidation } from './forces/TextHighlightValidation';
export { Tutorial, type TutorialInfo } from './scenarios/Tutorial';
export { TutorialScenario } from './scenarios/TutorialScenario';
export { TutorialStep } from './scenarios/TutorialStep';
