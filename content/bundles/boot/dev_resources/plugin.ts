/** The looks of buttons that only developers' tools use. A tool loads the bundle of the one that it takes. */
import { bundles, styles, UI, vandrel } from '#game';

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

export function install(): void {
  Object.assign(Images, SKINS);
  UI.Button.debug.applyDefaults = (settings) => {
    if (!vandrel.environment.isEditorScene()) return;
    settings.type ??= SKINS.editor;
    settings.textVariant ??= 'strict';
  };
}

export function uninstall(): void {
  for (const name of Object.keys(SKINS)) delete Images[name];
  UI.Button.debug.applyDefaults = undefined;
}
