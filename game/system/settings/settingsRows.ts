import { type FrameHandle, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { LoginButton } from '../../hud/LoginButton';
import { getRunningScene } from '../../media/runningScene';
import type { SceneNode } from '../../scenes/components/sceneNode';
import { Prefab } from '../../scenes/prefabs/Prefab';
import { row, showOnTop } from '../../scenes/windows/parts';
import { RestorePurchasesButton } from '../../shop/purchases/RestorePurchasesButton';
import { Chat } from '../../social/chat/Chat';
import { CrossPromo } from '../../social/crosspromo/CrossPromo';
import { SignInWindow } from '../../social/login/SignInWindow';
import { FONTS } from '../../ui/styles/fonts';
import { generateOnlyText } from '../../ui/text/texts';
import { Button, type ButtonSettings } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';
import { WordGame } from '../../words/WordGame';
import { LanguagesWindow } from './LanguagesWindow';
import { getFrames, STYLE } from './settingsStyles';

declare module '../../core/config' {
  interface Availables {
    GIVE_UP_BUTTON?: Availability;
  }
}

/** One of the wide buttons. */
export interface SettingsRow extends Pick<ButtonSettings, 'type' | 'mark'> {
  text: string;
  icon?: FrameHandle;
  /** Runs when the window has begun to close. */
  action?(): void;
  /** In place of an action: a button that does its work on the spot, and closes the window when it has succeeded. */
  View?: typeof LoginButton | typeof RestorePurchasesButton;
}

/** In their order, as far as platform, scene and player have them. */
export function listRows(canRestore: boolean): SettingsRow[] {
  const { config, environment, flags, chat, crossPromo, user } = vandrel;
  const { social, platform, TEST, YANDEX } = connector;
  const frames = getFrames();
  const game = WordGame.currentGame?.stopped ? undefined : WordGame.currentGame;
  const isInLevel = environment.isGameScene();
  const rows: (SettingsRow | false | undefined)[] = [
    !flags.nologin && !social.isLoggedIn() && describeSaveProgress(),
    !flags.nologin &&
      social.isLoggedIn() &&
      platform.oneOf(TEST) && {
        text: 'SettingsWindow.Logout',
        icon: frames.save_progress_icon,
        action: () => social.logout(),
      },
    config.languages.length > 1 &&
      !platform.oneOf(YANDEX) &&
      !isInLevel && {
        text: 'Language',
        icon: frames.language_icon,
        action: () => showOnTop('LanguagesWindow', () => new LanguagesWindow()),
      },
    !game &&
      Chat.IsAvailable() && {
        text: 'SupportButton',
        icon: frames.support_icon,
        mark: chat.hasUnread,
        action: openChat,
      },
    crossPromo.havePromotion() && {
      text: 'CrossPromo.title',
      icon: frames.more_games_icon,
      mark: crossPromo.hasMark(),
      action: () => CrossPromo.OpenCrossPromoWindow(),
    },
    game &&
      !game.outcome &&
      isInLevel &&
      config.features.includes('lives') &&
      user.checkAvailable(config.availables.GIVE_UP_BUTTON) && {
        text: 'GiveUp',
        icon: frames.giveup_icon,
        type: IMAGES.button_red,
        action: () =>
          vandrel.focusManager.whenFreeFocus(() => getRunningScene()?.sceneComponent?.closeAction()),
      },
    canRestore && {
      text: 'SettingsWindow.RestorePurchases',
      icon: frames.restore_icon,
      View: RestorePurchasesButton,
    },
  ];
  return rows.filter((one): one is SettingsRow => Boolean(one));
}

function describeSaveProgress(): SettingsRow {
  const { info, platform, social, YANDEX } = connector;
  const own = {
    text: 'SettingsWindow.SaveProgressButton',
    icon: getFrames().save_progress_icon,
    type: IMAGES.button_green,
  };
  const hasWindow = info.isNative || platform.oneOf(YANDEX) || social.listAvailable().length > 1;
  if (hasWindow) return { ...own, action: () => showOnTop('SignInWindow', () => new SignInWindow()) };
  return { ...own, icon: LoginButton.getIcon(info.source) ?? own.icon, View: LoginButton };
}

function openChat(): void {
  const { focusManager, meta, scenes, chat } = vandrel;
  focusManager.distract({
    focus: 'ChatScene',
    action(next) {
      meta.switchLocation(meta.getMainLocationId());
      const scene = Prefab.instantiate(bundles.main!.jsons.chatscene_prefab_json!, { args: [chat] });
      scenes.replaceScene(scene as unknown as SceneNode, next);
    },
  });
}

/** All texts get the size of the longest one. */
export function createRowButtons(rows: readonly SettingsRow[], closeWindow: () => void): Button[] {
  const { width, height, text: box, iconWidth, margin } = STYLE.button;
  const font = FONTS.SETTINGS_BUTTON_TEXT;
  const measure = (text: LabelTTF) => {
    text.fitTo(box.width);
    return text.getFontSize();
  };
  const sizes = rows.map(({ text }) => measure(generateOnlyText(Messages.get(text), font)));
  const size = Math.min(font.size, ...sizes);

  return rows.map(({ text, icon, type = IMAGES.button_blue, mark, action, View }) => {
    const label = generateOnlyText(Messages.get(text), { ...font, size });
    const parts = [
      row([new Sprite(icon)], { dimensions: { width: iconWidth } }),
      row([label], { dimensions: box }),
    ];
    const look = { type, width, height, content: row(parts, { margin }) };
    if (View) return new View({ ...look, onSuccess: closeWindow });
    const onClicked = () => {
      closeWindow();
      action?.();
    };
    return new Button({ ...look, mark, onClicked });
  });
}
