import type { FrameHandle } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { FONTS } from '../../ui/styles/fonts';
import { vandrel } from '../../vandrel';

/** A value, or a function that makes it of the question's argument. */
export type Slots = Record<string, unknown>;

export type CollectIcon = FrameHandle | (() => FrameHandle | undefined);

interface MissionQuestion {
  type: string | number;
}

const findCollectIcon = (type: string | number) => vandrel.Missions[type]?.collectIcon;

/** Without a skin everything looks as the one who asks has it. What is not listed here only skins answer. */
export const DEFAULT_SLOTS: Slots = {
  skinName() {
    const { isMain, locationBundleId } = vandrel.meta.getSelectedLocation()!.locationConfig;
    return isMain ? undefined : bundles[locationBundleId]?.meta.units;
  },
  windowDecors: ({ decors }: { decors?: unknown }) => decors,
  windowBg: ({ image }: { image?: unknown }) => image,
  windowTitle: ({ image }: { image?: unknown }) => image,
  spine: ({ json }: { json?: unknown }) => json,
  cardMarkSpine: ({ json }: { json?: unknown }) => json,
  missionIcon({ type }: MissionQuestion) {
    const icon = findCollectIcon(type);
    return typeof icon === 'function' ? icon() : icon;
  },
  missionMarkIcon: ({ type }: MissionQuestion) => findCollectIcon(type),
  missionWindowTitleFont: () => FONTS.WINDOW_TITLE_TEXT,
  toolbarDecors: () => [],
  fog: () => ({}),
  outOfBoundaryScale: 0.2,
  whirlwind: () => bundles.fog_animations?.jsons.whirlwind,
  expFlyFinishEffect: 'menubar.exp.fly_finish',
  flyToRewardBoxEffect: 'menubar.reward.fly_to_box',
  jumpCollectEffect: 'ui.jump.collect',
  hasGrabInfoView: false,
};
