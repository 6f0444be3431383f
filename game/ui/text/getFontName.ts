import { bundles } from '../../bundles/catalogue';
import type { VirtualUrl } from '../../bundles/VirtualUrl';

/** The family under which a bundle's typeface is known to the page. */
export function getFontName(font: VirtualUrl = bundles.ui!.urls.basefont_ttf as VirtualUrl): string {
  return font.name!;
}
