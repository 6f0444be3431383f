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
    const { textOffset, character } = LOCATION_STYLE.comingSoon;
    if (textOffset) {
      for (const text of [this.title!, this.description!]) {
        text.setPosition(text.x + textOffset.x, text.y + textOffset.y);
      }
    }
    if (!character) return;
    const hero = new Spine(bundles.coming_soon!.jsons.coming_soon_hero_json!);
    hero.setAnimation(0, 'coming_soon', true);
    hero.setPosition(character);
    this.addChild(hero);
  }

  protected override addBackground(): void {
    this.addDefaultBackground();
  }
}
