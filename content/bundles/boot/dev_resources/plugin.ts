/**
 * The looks of buttons that only developers' tools use; a tool loads the bundle of the one that it takes. And after
 * `vandrel.flags.toggle('rewardsPrice')` a list of rewards tells the mouse what it is worth.
 */
import { bundles, RewardsListComponent, styles, UI, vandrel } from '#game';

declare module '../../../../game/player/Flags' {
  interface FlagValues {
    rewardsPrice: boolean;
  }
}

type Skin = NonNullable<UI.ButtonSettings['type']>;

const SKIP_RESOLUTION = { padding: { left: 0.1, right: 0.1, top: 0.1, bottom: 0.1 } };

function flat(bundle: string): Skin {
  const { button, button_on, button_off } = bundles[bundle]!.frames;
  return { button_png: button, button_on_png: button_on, button_off_png: button_off, SKIP_RESOLUTION };
}

const plus = bundles.admin!.frames.plus_button;
const SKINS = {
  git: flat('git'),
  editor: flat('editor_buttons'),
  editor_plus: { button_png: plus, button_on_png: plus, button_off_png: plus },
};

const { Images } = styles.UI.Button as { Images: Record<string, Skin> };

function showPriceOnHover(list: RewardsListComponent): void {
  const { flags, pointerManager, tooltipManager, RewardsList, Product } = vandrel;
  if (!flags.get('rewardsPrice')) return;
  const text = `${(RewardsList.calcCost(list.reward) * Product.HARD_TO_USD).toFixed(2)} USD`;
  pointerManager.create(list, {
    onMouseOver: () => tooltipManager.onClick(list, { text, forceShow: true }),
    onMouseOut: () => tooltipManager.hide(list),
  });
}

export function install(): void {
  RewardsListComponent.debug.onCreated = showPriceOnHover;
  Object.assign(Images, SKINS);
  UI.Button.debug.applyDefaults = (settings) => {
    if (!vandrel.environment.isEditorScene()) return;
    settings.type ??= SKINS.editor;
    settings.textVariant ??= 'strict';
  };
}

export function uninstall(): void {
  RewardsListComponent.debug.onCreated = undefined;
  for (const name of Object.keys(SKINS)) delete Images[name];
  UI.Button.debug.applyDefaults = undefined;
}
