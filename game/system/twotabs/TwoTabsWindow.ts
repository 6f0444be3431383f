import { Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { vandrelEvents } from '../../core/vandrelEvents';
import { getRunningScene } from '../../media/runningScene';
import { Transition } from '../../scenes/stage/Transition';
import { column } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { Environment } from '../../ui/Environment';
import { COLORS } from '../../ui/styles/colors';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    TWO_TABS_WINDOW_TEXT: FontStyle;
  }
}

addEntries(FONTS, { TWO_TABS_WINDOW_TEXT: { name: 'nostroke', size: 40, color: COLORS.DARK_TEXT_COLOR } });

const STYLE = defineStyles('TwoTabsWindow', { margin: 30, textWidth: 600, buttonWidth: 340 });

/** A newer page has taken over the storage. However this closes, the page starts again. */
export class TwoTabsWindow extends VandrelWindow<[]> {
  static showed = false;

  constructor() {
    super();
    TwoTabsWindow.showed = true;
    vandrel.metrics.logEvent(vandrelEvents.SYSTEM.TWO_TABS_WINDOW);
    // The curtain may be closed.
    this.setLocalZOrder(Transition.ZORDER + 1);
  }

  override listBundles(): string[] {
    return ['two_tabs_window'];
  }

  override onWindowLoaded(): void {
    const illustration = new Sprite(bundles.two_tabs_window!.frames.illustration);
    const text = createBalancedText(
      Messages.get('TwoTabsWindow.CannotPlayInTwoTabs'),
      FONTS.TWO_TABS_WINDOW_TEXT,
      STYLE.textWidth,
    );
    super.onWindowLoaded({
      name: 'TwoTabsWindow',
      title: Messages.get('TwoTabsWindow.Attention'),
      content: column([illustration, text], { margin: STYLE.margin }),
      closeButton: false,
      button: {
        text: Messages.get('TwoTabsWindow.Reload'),
        width: STYLE.buttonWidth,
        onPressed: () => this.onClose(),
      },
    });
  }

  override onClose(): void {
    connector.platform.locationReload();
  }
}

/** The focus is never given back: the window only reloads the page. */
registerPlacement('showTwoTabsWindow', {
  type: TRIGGERS.FREE_FOCUS | TRIGGERS.SYSTEM_FAULT,
  priority: 10000,
  filter() {
    const { playInTwoTabs, environment } = vandrel;
    if (!playInTwoTabs.wantsTwoTabsWindow || TwoTabsWindow.showed) return false;
    const isTool =
      environment.isSceneWithPreview() || environment.hasScene([Environment.SCENE_ATLAS_ANALYZER]);
    return !isTool && getRunningScene()?.sceneComponent?.isSceneReady();
  },
  action: () =>
    vandrel.focusManager.display({
      focus: 'TwoTabsWindow',
      action: () => void new TwoTabsWindow(),
    }),
});
