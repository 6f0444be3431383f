/*
 * Shows a banner, a text with the location's name and a single restart button. The window gets no
 * close button and does not close by a touch beside it, so the button is the way on that it
 * offers. The location comes as the window's only argument and is used just for the name in the
 * text.
 */
import { type Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import type { LocationId } from '../../player/locations/LocationConfig';
import { column } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { COLORS } from '../../ui/styles/colors';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    REPLACE_OLD_MISSION_WINDOW_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  REPLACE_OLD_MISSION_WINDOW_TEXT: { size: 35, name: 'nostroke', color: COLORS.DARK_TEXT_COLOR },
});

const STYLE = defineStyles('ReplaceOldMissionWindow', { margin: 20, button: { width: 300, height: 100 } });

/** Tells that a location which the player is in the middle of begins anew, in the app's newer version of it. */
export class ReplaceOldMissionWindow extends VandrelWindow<[locationId: LocationId]> {
  override listBundles(): string[] {
    // `createContent` takes the banner from this bundle, so it has to be listed here.
    return ['replaceoldmissionwindow'];
  }

  override getPerson(): Persons | undefined {
    // Offers two candidates, both happy, as separate arguments; which one appears is up to
    // `choose`.
    return vandrel.persons.choose(...['king', 'hero'].map((role) => ({ role, emotion: 'happy' })));
  }

  override onWindowLoaded(): void {
    super.onWindowLoaded({
      name: 'ReplaceOldMissionWindow',
      title: Messages.get('ReplaceOldMissionWindow.title'),
      content: this.createContent(),
      closeButton: false,
      notCloseByTouchInShadow: true,
      button: { text: Messages.get('ReplaceOldMissionWindow.restart'), ...STYLE.button },
    });
  }

  private createContent(): Node {
    // Made before the text, whose lines are balanced to the banner's width.
    const banner = new Sprite(bundles.replaceoldmissionwindow!.frames.banner);
    const titleKey = `TravelBook.title.${this._windowArgs[0]}`;
    // A location may have no title. The name is then left blank, and `trim` removes a space that
    // this leaves at either end of the text.
    const name = Messages.has(titleKey) ? Messages.get(titleKey) : '';
    const words = Messages.get('ReplaceOldMissionWindow.text', { name }).trim();
    const text = createBalancedText(words, FONTS.REPLACE_OLD_MISSION_WINDOW_TEXT, banner.width);
    return column([banner, text], { margin: STYLE.margin });
  }
}
