import type { Next } from '../../core/ActionPlayer';
import { vandrel } from '../../vandrel';
import { PRIORITY_EXPENDABLE, SideBarIcon } from './SideBarIcon';

/** Icon of a page of a travel book. This game has none, so the icon never asks for a place. */
export class ExpeditionIcon extends SideBarIcon {
  constructor(readonly pageId: string) {
    super({ targets: 'expeditionEnergy', canBeOffscreen: true, priority: PRIORITY_EXPENDABLE });
  }

  /** The page is a location of its own. */
  override onPressed(): void {
    const { focusManager, meta } = vandrel;
    const go = (next: Next) => {
      meta.switchLocation(this.pageId);
      meta.gotoLocationScene(next);
    };
    focusManager.display({ focus: 'ExpeditionIcon', action: go });
  }
}
