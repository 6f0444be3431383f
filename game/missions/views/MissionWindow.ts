import type { FrameHandle, Node } from '#engine';
import type { VirtualJson } from '../../bundles/VirtualJson';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import type { WindowParams } from '../../scenes/windows/windowParams';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { Mission } from '../model/Mission';
import type { MissionType } from '../model/MissionConfig';
import { MissionView } from './MissionView';

declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    missionTableRowIcon: FrameHandle;
  }
}

export interface MissionWindowOptions extends Pick<WindowParams, 'name' | 'offerWindowButton' | 'openSound'> {
  /** Has the board; a window with another one also lists it. */
  bundleName?: string;
  title?: string;
  /** In place of the time, after the end. */
  finishedText?: string;
  /** Key of a text. */
  scoreTooltip?: string;
}

/** Stands before the score of each row; animation and effect go with a change of the player's. */
export interface TableRowIcon {
  type?: MissionType;
  icon?: FrameHandle;
  animation?: VirtualJson;
  effect?: string;
}

const STYLE = defineStyles('MissionWindow', {
  window: { windowShowUpAnimation: null },
});

/** The table of a mission's race, for a type that brings no window of its own. */
export class MissionWindow extends TurningWindow<[mission: Mission, options?: MissionWindowOptions]> {
  /** A skin puts its own here. */
  static View = MissionView;
  static readonly TableRowIcons: TableRowIcon[] = [];

  static GetTableRowIcon(type: MissionType): TableRowIcon {
    const entry = MissionWindow.TableRowIcons.find((one) => one.type === Mission.GetMissionType(type));
    return { ...entry, icon: vandrel.skins.getSlot('missionTableRowIcon', { type }) ?? entry?.icon };
  }

  get mission(): Mission {
    return this._windowArgs[0];
  }
  get options(): MissionWindowOptions {
    return this._windowArgs[1] ?? {};
  }
  get bundleName(): string {
    return this.options.bundleName ?? 'mission_window';
  }

  override listBundles(): string[] {
    return ['mission_window', 'table'];
  }

  override onWindowLoaded(): void {
    const { mission, options } = this;
    super.onWindowLoaded({
      name: options.name ?? `${mission.name}_missionwindow`,
      content: this.createContent(),
      noBackground: true,
      closeButton: false,
      closeByHardwareBackButton: true,
      notCloseByTouchInShadow: true,
      styles: STYLE.window,
      offerWindowButton: options.offerWindowButton,
      openSound: options.openSound,
    });
    mission.updateCompetitionResults();
    mission.logEvent(Mission.EVENTS.MISSION_WINDOW);
  }

  protected createContent(): Node {
    return new MissionWindow.View(this, MissionWindow.GetTableRowIcon(this.mission.type));
  }

  override onShow(): void {
    super.onShow();
    this.mission.runningCompetition?.table?.showUp();
  }

  override onClose(): void {
    this.mission.runningCompetition?.updateShownPlace();
    this.mission.updateMissionIcon();
    super.onClose();
  }
}
