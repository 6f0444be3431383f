import type { ControlName } from '../../scenes/focus/HudControls';
import { vandrel } from '../../vandrel';

/** A prize that lands shows its control for as long as the focus lasts: it would stay, bright, behind the focus's window. */
export function hideAfterFlights(control: ControlName, focus: string): void {
  const { aims, focusManager } = vandrel;
  aims.whenAllHidden(() => {
    if (focusManager.getFocus() === focus) focusManager.hideControlsWhileFocused(control);
  });
}
