import { bundles } from '../../bundles/catalogue';
import { Spine } from '../../media/Spine';
import { LOCATION_STYLE, LocationView } from './LocationView';
import type { Page } from './Page';

/** The page after the last episode. */
export class ComingSoonLocationView extends LocationView {
  constructor(page: Page) {
    super(page);
    this.setLocalZOrder(1);
  }

  protected override customize(): void {
    const hero = new Spine(bundles.coming_soon!.jsons.coming_soon_hero_json!);
    hero.setAnimation(0, 'coming_soon', true);
    hero.setPosition(LOCATION_STYLE.comingSoon.character);
    this.addChild(hero);
  }
}
