import { FadeIn, FadeOut, Hide, NineSliceSprite, Sequence } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import type { PersonDescription } from '../../scenes/windows/companions';
import { getScale9Rect, Scale9Rect } from '../../ui/images';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    DIALOGUE_PERSON_TITLE_TEXT: FontStyle;
  }
}

addEntries(FONTS, { DIALOGUE_PERSON_TITLE_TEXT: { size: 40, color: COLORS.WHITE } });

const STYLE = defineStyles('DialoguePersonTitleView', { padding: { x: 50, y: 5 }, verticalScale: 0.6 });

const FADE_SECONDS = 0.2;

/** The plate with the name of whoever speaks in a dialogue. */
export class DialoguePersonTitleView extends NineSliceSprite {
  shown = false;

  constructor(person: string | PersonDescription) {
    const frame = bundles.dialogues!.frames.dialogue_name!;
    super(frame, getScale9Rect(frame, Scale9Rect.TwoPixelXY));
    this.setAnchorPoint(0.5, 0.5);
    this.cascadeOpacityEnabled = true;
    this.setVisible(false);
    const name = findName(typeof person === 'string' ? person : person.role);
    const label = generateOnlyText(name, FONTS.DIALOGUE_PERSON_TITLE_TEXT);
    const { x, y } = STYLE.padding;
    this.setContentSize(
      Math.max(this.width, label.width + 2 * x),
      Math.max(this.height, label.height + 2 * y),
    );
    this.onResize();
    label.setPosition(this.width / 2, this.height / 2);
    this.addChild(label);
  }

  onResize(): void {
    this.setScale(vandrel.resolution.isVertical() ? STYLE.verticalScale : 1);
  }

  show(): void {
    if (this.shown) return;
    this.shown = true;
    this.stopAllActions();
    this.setOpacity(0);
    this.setVisible(true);
    this.runAction(new FadeIn(FADE_SECONDS));
  }

  hide(): void {
    if (!this.shown) return;
    this.shown = false;
    this.stopAllActions();
    this.runAction(new Sequence(new FadeOut(FADE_SECONDS), new Hide()));
  }
}

function findName(role?: string): string {
  const key = `Dialogue.person.${role}`;
  if (Messages.has(key)) return Messages.get(key);
  if (vandrel.config.debugMode) console.error(`person has no name! ${key} is missing in localization`);
  return Messages.get('Dialogue.person.noName');
}
