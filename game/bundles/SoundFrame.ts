import type { Bundle } from './Bundle';
import type { SoundFrames } from './manifest';
import { VirtualResource } from './VirtualResource';
import { VirtualUrl } from './VirtualUrl';

/** One sound out of the bundle's sound sheet. */
export class SoundFrame extends VirtualResource {
  constructor(
    bundleName: string,
    key: string,
    readonly frame: SoundFrames[string],
  ) {
    super(bundleName, key);
  }

  protected tableOf(bundle: Bundle): Record<string, VirtualResource> {
    return bundle.urls;
  }

  getTexture(): VirtualUrl | undefined {
    const sheet = this.bundle?.urls.mp3;
    return sheet instanceof VirtualUrl ? sheet : undefined;
  }

  override getUrl(): string | undefined {
    return this.getTexture()?.getUrl() as string | undefined;
  }

  getFrameName(): string {
    return this.key;
  }

  save(): SoundFrames[string] {
    return this.frame;
  }
}
