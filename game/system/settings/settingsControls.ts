import { type Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { Haptics } from '../../media/Haptics';
import { windowStep } from '../../scenes/focus/windowStep';
import { column, row, showOnTop } from '../../scenes/windows/parts';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { applyHover, onClick } from '../../ui/input/pointers';
import { createBox, wrapWithPadding } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { FONTS } from '../../ui/styles/fonts';
import { generateOnlyText, isRTL } from '../../ui/text/texts';
import { Button, type ButtonSettings } from '../../ui/widgets/Button';
import { BUTTON_STYLE } from '../../ui/widgets/buttonStyles';
import { vandrel } from '../../vandrel';
import { AboutWindow } from '../legal/AboutWindow';
import { ConfirmExitWindow } from '../prompts/ConfirmExitWindow';
import { getFrames, STYLE } from './settingsStyles';

const WITH_ABOUT = 'test android ios wechat instant discord crazy samsung microsoft pcstore'.split(' ');
/** These allow no link to the game's community. */
const WITHOUT_COMMUNITY = [
  ...'mbga sp_mbga gdcom coolmath plng amazon digital digitalweb rustore ombrisk yandex'.split(' '),
  ...'microsoft mygames wechat youtube gamesnack samsung reddit pcstore msix arkadium xiaomi'.split(' '),
];

/** The link to the community and the strip of small buttons. */
export function createControlBlock(closeWindow: () => void, canExit: boolean): Node | undefined {
  const followUs = createFollowUs();
  const controls = listControls(closeWindow, canExit);
  const strip = controls.length ? row(controls, { margin: STYLE.controlButton.margin }) : undefined;
  if (!followUs && !strip) return undefined;
  const { margin } = STYLE;
  if (vandrel.resolution.isVertical()) return column([followUs, createLine(), strip], { margin });
  const both = createBox(forMode(STYLE.line.width), Math.max(followUs?.height ?? 0, strip?.height ?? 0));
  followUs?.setPosition(margin + followUs.width / 2, both.height / 2);
  strip?.setPosition(both.width - strip.width / 2, both.height / 2);
  for (const part of [followUs, strip]) if (part) both.addChild(part);
  return column([createLine(), both], { margin });
}

function createLine(): Node {
  const line = createScale9Sprite(getFrames().line!, Scale9Rect.TwoPixelX);
  line.setContentSize(forMode(STYLE.line.width), STYLE.line.height);
  return wrapWithPadding(line, STYLE.line.padding);
}

/** Side by side in every layout: stacked, the upright window would be too high for its notes to be read. */
function createFollowUs(): Node | undefined {
  const { source } = connector.info;
  if (WITHOUT_COMMUNITY.includes(source)) return undefined;
  const { frames } = bundles.group_icons!;
  const own = Object.keys(frames).find((name) => name === `${source}_icon`);
  const icon = new Sprite(own ? frames[own] : frames.facebook_icon);
  icon.name = 'followUs';
  onClick(icon, () => {
    vandrel.effects.fire('ui.button.haptic', icon);
    connector.social.joinCommunityCallback(EMPTY_FUNCTION);
  });
  applyHover(icon);
  const { margin } = STYLE.followUs;
  const text = generateOnlyText(
    Messages.get('SettingsWindow.FollowUs'),
    FONTS.SETTINGS_WINDOW_FOLLOW_US_TEXT,
  );
  text.fitTo(STYLE.button.width - icon.width - margin);
  text.setOpacity(STYLE.textOpacity);
  return row([text, icon], { margin, reversed: isRTL() });
}

function listControls(closeWindow: () => void, canExit: boolean): Button[] {
  const { settings, config, environment } = vandrel;
  const frames = getFrames();
  const controls: Button[] = [];
  const add = (name: string, look: ButtonSettings) => {
    const { width, height } = STYLE.controlButton;
    const button = new Button({ type: BUTTON_STYLE.Images.settings_control_button, width, height, ...look });
    button.name = name;
    controls.push(button);
    return button;
  };
  /** Gives what refreshes its look. */
  const addSwitch = (
    name: 'sound' | 'music' | 'vibrate',
    [on, off]: (typeof frames)[string][],
    onClicked: () => void,
  ) => {
    const button = add(name, { content: new Sprite(on), contentOff: new Sprite(off), onClicked });
    const refresh = () => button.setBright(settings[name]);
    refresh();
    return button.createListener(refresh);
  };

  if (WITH_ABOUT.includes(connector.info.source)) {
    const onClicked = () => showOnTop('AboutWindow', () => new AboutWindow());
    add('about', { content: new Sprite(frames.info_icon), onClicked });
  }
  if (!connector.platform.hasAudioControls) {
    settings.onChangeSoundListener = addSwitch('sound', [frames.sound_on_png, frames.sound_off_png], () =>
      settings.toggleSound(),
    );
    settings.onChangeMusicListener = addSwitch('music', [frames.music_on_png, frames.music_off_png], () =>
      settings.toggleMusic(),
    );
  }
  if (config.vibration && (Haptics.isAvailable() || config.debugMode)) {
    settings.onChangeVibrationListener = addSwitch(
      'vibrate',
      [frames.vibro_on_png, frames.vibro_off_png],
      () => settings.toggleVibration(),
    );
  }
  if (canExit && environment.isMainScene()) {
    const onClicked = () => {
      closeWindow();
      askToExit();
    };
    add('exit', {
      type: BUTTON_STYLE.Images.settings_control_red_button,
      content: new Sprite(frames.exit_icon),
      onClicked,
    });
  }
  return controls;
}

function askToExit(): void {
  const options = {
    source: ConfirmExitWindow.SOURCES.EXIT_APP,
    spine: bundles.confirmexit_window?.jsons.app_confirmexit_window_json,
    action: () => connector.platform.closeApplication(),
  };
  vandrel.focusManager.distract({
    focus: 'ConfirmExitWindow',
    action: windowStep(() => new ConfirmExitWindow(options)),
  });
}
