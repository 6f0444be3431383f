import { vandrel } from '../../vandrel';
import { createWindow } from './createWindow';

/** Texts are keys of dictionaries. */
export interface AlertOptions {
  title: string;
  text: string;
  button: string;
  /** The bundle that holds the icon. */
  icons?: string;
  icon?: string;
  /** Runs before the window closes. */
  onPressed?: () => void;
}

/** A message with one button. */
export const AlertWindow = createWindow<[options: AlertOptions]>('alert_window', 'alert_window_prefab_json', {
  bundles: ({ icons }) =>
    [icons, vandrel.persons.getRole('hero')?.bundle].filter((name) => name !== undefined),
});
