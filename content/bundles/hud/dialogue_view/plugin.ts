/*
 * Makes DialogueViewHorizontal the layout class of DialogueView and puts its STYLE into styles;
 * uninstall clears both entries.
 */
import { DialogueView, styles } from '#game';
import { DialogueViewHorizontal } from './DialogueViewHorizontal';
import { STYLE } from './dialogueStyle';

export function install(): void {
  styles.DialogueViewHorizontal = STYLE;
  DialogueView.layoutClass = DialogueViewHorizontal;
}

export function uninstall(): void {
  styles.DialogueViewHorizontal = undefined;
  DialogueView.layoutClass = undefined;
}
