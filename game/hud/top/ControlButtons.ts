import type { FrameHandle, Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { Availability, Availables } from '../../core/config';
import { getRunningScene } from '../../media/runningScene';
import { levels, vandrel } from '../../vandrel';

declare module '../../core/config' {
  interface Availables {
    EXIT_CONTROL_BUTTON: Availability;
    MENU_CONTROL_BUTTON: Availability;
  }
}

declare module '../../vandrel' {
  interface Optionals {
    /** The maker's tool, which has two scenes. */
    administrator?: { switchScene(): void };
    /** Of games that are played as a battle. */
    battle?: { isRunning(): boolean; pause(): void };
  }
}

/** One kind of round button in the upper right corner. The same record serves every scene. */
export interface ControlButton {
  name: string;
  /** Which look the prefab gives it. */
  buttonType: 'back_button' | 'control_button';
  icon?: FrameHandle;
  onClicked(this: Node): void;
  /** Whether the scene gets the button at all. */
  isAvailableOnScene(): boolean;
  /** Shows and hides a button that the scene has. */
  isAvailable?(this: Node): boolean;
  updateAttention?(): void;
  /** Set by the button that is on screen. */
  onUpdateAttention?(on: boolean): void;
}

const icon = (name: string): FrameHandle | undefined => bundles.controlbuttons?.frames[name];
const isUnlocked = (name: keyof Availables) => levels.user.checkAvailable(vandrel.config.availables[name]);

export const SwitchAdminButton: ControlButton = {
  name: 'SwitchAdminButton',
  buttonType: 'control_button',
  icon: icon('switch_icon_png'),
  onClicked() {
    vandrel.administrator!.switchScene();
  },
  isAvailableOnScene() {
    return Boolean(vandrel.administrator) && vandrel.environment.isAdministratorScene();
  },
};

export const ExitControlButton: ControlButton = {
  name: 'ExitControlButton',
  buttonType: 'back_button',
  icon: icon('back_icon_png'),
  onClicked() {
    if (vandrel.config.demoMode) {
      location.assign(location.pathname);
      return;
    }
    vandrel.effects.fire('ui.exit.click', this);
    getRunningScene()?.sceneComponent?.closeAction();
  },
  isAvailableOnScene() {
    const { environment, config } = vandrel;
    if (environment.isMainScene()) return false;
    if (environment.isAtlasAnalyzerScene() || config.adminMode) return true;
    return !environment.isChatScene() && isUnlocked('EXIT_CONTROL_BUTTON');
  },
};

export const FullscreenControlButton: ControlButton = {
  name: 'FullscreenControlButton',
  buttonType: 'control_button',
  icon: icon('fullscreen_icon_png'),
  onClicked() {
    connector.platform.toggleFullScreen();
  },
  isAvailableOnScene() {
    const { info, platform } = connector;
    if (vandrel.config.wysiwygMode || vandrel.environment.isChatScene()) return false;
    if (info.isNative || info.isMobile) return false;
    return !vandrel.resolution.isVertical() && platform.isFullscreenAvailable();
  },
};

export const MenuControlButton: ControlButton = {
  name: 'MenuControlButton',
  buttonType: 'control_button',
  icon: icon('menu_icon_png'),
  onClicked() {
    vandrel.effects.fire('ui.menu.click', this);
    const { focusManager, SettingsWindow } = vandrel;
    focusManager.showWindow({ focus: 'SettingsWindowFromMenu' }, () => new SettingsWindow());
  },
  isAvailableOnScene() {
    const { environment } = vandrel;
    return !environment.isEditorScene() && !environment.isChatScene() && isUnlocked('MENU_CONTROL_BUTTON');
  },
  updateAttention() {
    const { crossPromo, chat, environment } = vandrel;
    const hasPromotion = Boolean(crossPromo?.havePromotion() && crossPromo.hasMark());
    MenuControlButton.onUpdateAttention?.(hasPromotion || (chat.hasUnread && !environment.isGameScene()));
  },
};

export const PauseControlButton: ControlButton = {
  name: 'PauseControlButton',
  buttonType: 'control_button',
  icon: icon('pause_png'),
  onClicked() {
    vandrel.battle!.pause();
  },
  isAvailableOnScene() {
    return Boolean(vandrel.battle?.isRunning());
  },
};

export const ControlButtons = {
  list: [
    SwitchAdminButton,
    ExitControlButton,
    FullscreenControlButton,
    MenuControlButton,
    PauseControlButton,
  ] as ControlButton[],
};
