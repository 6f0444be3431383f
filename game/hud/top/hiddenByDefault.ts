import { Environment } from '../../ui/Environment';

/** Scenes on which a HUD control comes into view only for a focus that asks for it. */
export function hiddenByDefault(): string[] {
  return [Environment.SCENE_EVENT_HUNT, Environment.SCENE_WEEKLY_TOURNAMENT];
}
