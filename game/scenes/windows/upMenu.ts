import { director, type Node } from '#engine';
import { vandrel } from '../../vandrel';
import { ComponentUtils } from '../components/ComponentUtils';
import type { ControlName } from '../focus/HudControls';

const MENU_BAR_CONTROLS: ControlName[] = [
  'MenuBarGoldItem',
  'MenuBarAvatarItem',
  'MenuBarLivesItem',
  'MenuBarCoinsItem',
  'MenuBarWandsItem',
  'MenuBarWorkersItem',
];

/** The top of the scene: a component of a later room. */
interface UpMenu {
  node: Node;
  listNodes(): Node[];
}

/** Windows keep clear of the top of the scene while the player sees any of its counters. */
export function findShownUpMenu(): UpMenu | undefined {
  if (!vandrel.focusManager.isControlEnabled(MENU_BAR_CONTROLS)) return undefined;
  const scene = director.getRunningScene()!;
  return ComponentUtils.findComponentByName(scene, 'UpMenuController') as UpMenu | undefined;
}
