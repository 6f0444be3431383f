export { CenterHint, TextHintContent } from './CenterHint';
export { CenterHintView } from './CenterHintView';
export { DialoguePersonTitleView } from './DialoguePersonTitleView';
export { type DialogueLayout, DialogueView } from './DialogueView';
export { MinimalDialogue, type MinimalDialogueOptions } from './MinimalDialogue';
export { Person } from './Person';
export { PersonsLibrary } from './PersonsLibrary';
