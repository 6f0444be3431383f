import { bundles } from '../../bundles/catalogue';
import { createLoop } from '../../media/animations/skeletons';
import { LOCATION_STYLE, LocationView } from './LocationView';
import type { Page } from './Page';

/** The page after the last episode. */
export class ComingSoonLocationView extends LocationView {
  constructor(page: Page) {
    super(page);
    this.setLocalZOrder(1);
  }

  protected override customize(): void {
    const { textOffset, character } = LOCATION_STYLE.comingSoon;
    if (textOffset) {
      for (const text of [this.title!, this.description!]) {
        text.setPosition(text.x + textOffset.x, text.y + textOffset.y);
      }
    }
    if (!character) return;
    const hero = createLoop(bundles.coming_soon!.jsons.coming_soon_hero_json!, 'coming_soon');
    hero.setPosition(character);
    this.addChild(hero);
  }

  protected override addBackground(): void {
    this.addDefaultBackground();
  }
}
