/*
 * Builds the all-done window from a prefab; theme and bundle names are functions, and a missing
 * hero bundle is filtered out.
 */
import { bundles } from '../../bundles/catalogue';
import { createWindow } from '../../scenes/windows/createWindow';
import { vandrel } from '../../vandrel';

/** Every level is solved. */
export const AllDoneWindow = createWindow('all_done_window', 'all_done_window_prefab_json', {
  theme: () => bundles.all_done_window!.jsons.theme_json,
  bundles: () => [vandrel.persons.getRole('hero')?.bundle].filter((name) => name !== undefined),
});
