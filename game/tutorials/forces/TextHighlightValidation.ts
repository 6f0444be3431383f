import { Messages } from '../../bundles/Messages';
import { vandrel } from '../../vandrel';

const LONGEST_WORD = 15;
const LONGEST_REPORT = 80;
const ELLIPSIS = '...';

/** Tells the writer, in debug builds, of a force's sentence in which no word stands out. */
export const TextHighlightValidation = {
  check(textOrKey: string): void {
    if (!vandrel.config.debugMode || !textOrKey) return;
    const text = Messages.has(textOrKey) ? Messages.get(textOrKey) : textOrKey;
    if (!this.isPhrase(text) || this.hasHighlight(text)) return;
    const short =
      text.length > LONGEST_REPORT ? text.slice(0, LONGEST_REPORT - ELLIPSIS.length) + ELLIPSIS : text;
    console.log('TextHighlightValidation: force text has no highlighted word/phrase:', short);
    vandrel.notification.create(`No text highlight: ${short}`);
  },

  isPhrase(text: string): boolean {
    return text.includes(' ') || text.length > LONGEST_WORD;
  },

  hasHighlight(text: string): boolean {
    return Messages.splitByEmTags(text).some(({ isEmphasized }) => isEmphasized);
  },
};
