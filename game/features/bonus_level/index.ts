export { BonusLevelChest } from './BonusLevelChest';
export { BonusLevelComponent } from './BonusLevelComponent';
export { BonusLevelCounter } from './BonusLevelCounter';
export { BonusLevelView } from './BonusLevelView';
