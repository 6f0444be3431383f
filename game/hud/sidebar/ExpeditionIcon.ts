import { PRIORITY_EXPENDABLE, SideBarIcon } from './SideBarIcon';

/** Icon of a page of a travel book. This game has none, so the icon never asks for a place. */
export class ExpeditionIcon extends SideBarIcon {
  constructor(readonly pageId: string) {
    super({ targets: 'expeditionEnergy', canBeOffscreen: true, priority: PRIORITY_EXPENDABLE });
  }
}
