import { type Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { column, row } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { applyHover, onClick } from '../../ui/input/pointers';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';

const STYLE = defineStyles('FinisherWindow', {
  margin: 16,
  text: { width: 600 },
  button: { width: 460, height: 100, padding: { y: 10 }, margin: 30 },
});

const STORES = ['android', 'ios', 'amazon'];

/** The player has won every episode that there is. */
export class FinisherWindow extends VandrelWindow<[]> {
  override listBundles(): string[] {
    return ['finisher_window'];
  }

  override onWindowLoaded(): void {
    const { width, height } = STYLE.button;
    super.onWindowLoaded({
      name: 'finisherwindow',
      title: Messages.get('FinisherWindow.title'),
      content: createContent(),
      fireworks: true,
      button: {
        width,
        height,
        text: Messages.get('FinisherWindow.Button.text'),
        onPressed: () => connector.social.joinCommunityCallback(EMPTY_FUNCTION),
      },
      openSound: bundles.finisher_window?.urls.finisher_effect,
    });
  }
}

function createContent(): Node {
  const { info, OK, OKBRIDGE, VK, MM, INSTANT } = connector;
  const staysHere = info.isNative || ([OK, OKBRIDGE, VK, MM, INSTANT] as string[]).includes(info.source);
  const rows = staysHere
    ? [createStoreButton(info.source), createText('FinisherWindow.AllAndStoreText')]
    : listWebRows();
  const picture = new Sprite(bundles.finisher_window!.frames.finisher_png);
  return column([picture, createText('FinisherWindow.GroupText'), ...rows], { margin: STYLE.margin });
}

/** A page that may link to the app stores. */
function listWebRows(): Node[] {
  const buttons = STORES.flatMap((store) => createStoreButton(store) ?? []).slice(0, 2);
  const allPassed = createText('FinisherWindow.AllPassedText');
  if (!buttons.length) return [allPassed];
  const { margin, padding } = STYLE.button;
  return [row(buttons, { margin, padding }), createText('FinisherWindow.StoreText'), allPassed];
}

function createText(key: string): Node {
  return createBalancedText(Messages.get(key), FONTS.WINDOW_TEXT, STYLE.text.width);
}

/** Nothing where the game has no page, or the window no picture for it. */
function createStoreButton(source: string): Node | undefined {
  const picture = bundles.finisher_window?.frames[`${source}_png`];
  const address = picture && connector.platform.getGameUrl(source);
  if (!address) return undefined;
  const button = new Sprite(picture);
  applyHover(button);
  onClick(button, () => connector.platform.openUrl(address));
  return button;
}
