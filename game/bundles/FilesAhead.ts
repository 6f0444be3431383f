import { loader } from '#engine';
import { vandrel } from '../vandrel';
import type { Bundle } from './Bundle';
import { bundles } from './catalogue';
import { addressesOf } from './fileAddresses';
import { VirtualUrl } from './VirtualUrl';

/**
 * Keeps the files of bundles that are likely to be needed, as they came from the server: a tenth of what they take when
 * they are loaded. On a slow phone a window with its files near opens in two thirds of the time.
 */
export class FilesAhead {
  private readonly addresses: string[] = [];
  private isOver = false;

  /** One file after the other, beside what the player is doing. */
  fetch(names: readonly string[]): void {
    const steps = [...new Set(names)].flatMap((name) => {
      const bundle = bundles[name];
      return bundle && !vandrel.bundleLoader.isLoaded(name) ? this.listSteps(bundle) : [];
    });
    const goOn = () => {
      if (!this.isOver) steps.shift()?.(goOn);
    };
    goOn();
  }

  private listSteps(bundle: Bundle): ((next: () => void) => void)[] {
    const dictionary = bundle.urls[`dictionary_${vandrel.settings.language}`];
    const files = [...bundle.listUrls(), ...(dictionary instanceof VirtualUrl ? [dictionary] : [])];
    return [
      ...addressesOf(files).map((address) => (next: () => void) => {
        this.addresses.push(address);
        loader.fetchAhead(address, next);
      }),
      // A plugin only defines its classes here. It installs them with its bundle.
      ...Object.values(bundle.plugins).map((plugin) => (next: () => void) => loader.load(plugin, next)),
    ];
  }

  forget(): void {
    this.isOver = true;
    for (const address of this.addresses) loader.forgetAhead(address);
  }
}
