/*
 * Warns the player that the device refuses to store. The placement's filter lets it through while
 * storage is marked unsupported and no alert was given, and the action sets `alerted` before it
 * requests the window. That flag is set on the `localStorage` object in memory and is not saved
 * here, so the warning is limited to once in a run.
 */
import { Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { registerPlacement, TRIGGERS } from '../../core/placements';
import { column, createParagraph } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { forMode } from '../../ui/layout/forMode';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';

const STYLE = defineStyles('LocalStorageDisabledWindow', {
  text: { width: [520, 600, 600] },
  margin: 20,
  padding: { top: 20, bottom: 50 },
  button: { width: 200 },
});

/** The device refuses to store: what is played from now on is lost with the app. */
export class LocalStorageDisabledWindow extends VandrelWindow<[]> {
  override listBundles(): string[] {
    return ['storage_window'];
  }

  override onWindowLoaded(): void {
    const text = { width: forMode(STYLE.text.width) };
    const parts = [
      new Sprite(bundles.storage_window!.frames.storage_png),
      createParagraph('LocalStorageDisabledWindow.text2', text),
      createParagraph('LocalStorageDisabledWindow.text1', text),
    ];
    // There is no close button, which leaves OK and the hardware back button as the ways out.
    super.onWindowLoaded({
      title: Messages.get('LocalStorageDisabledWindow.title'),
      name: 'localstoragedisabledwindow',
      content: column(parts, { margin: STYLE.margin, padding: STYLE.padding }),
      closeButton: false,
      closeByHardwareBackButton: true,
      button: { ...STYLE.button, text: Messages.get('OK') },
    });
  }
}

registerPlacement('localstorageDisabled', {
  type: TRIGGERS.FREE_FOCUS_MAIN,
  priority: 8,
  filter() {
    const { supported, alerted } = vandrel.dataLoader.localStorage;
    // Compared with `false` itself, so a `supported` that is still undefined does not count as a
    // refusal.
    return supported === false && !alerted;
  },
  action() {
    // Set with the request and not on closing, so a trigger that comes in between does not ask for
    // a second window.
    vandrel.dataLoader.localStorage.alerted = true;
    vandrel.focusManager.showWindow(
      { focus: 'LocalStorageDisabledWindow' },
      () => new LocalStorageDisabledWindow(),
    );
  },
});
