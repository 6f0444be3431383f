import { Messages } from '../../bundles/Messages';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { ForceConfig } from '../../tutorials';
import { vandrel } from '../../vandrel';
import { PRIORITY_REDUNDANT, SideBarIcon } from './SideBarIcon';

/** What an icon reads of a running offer. */
export interface OfferWithIcon {
  type: number;
  force?: ForceConfig;
  sideBarJson?: VirtualJson;
  extraBarIcon?: object;
  logic: {
    isIconAvailable(): boolean;
    getTimeLeft(): number;
    hasIconAttention(): boolean;
    getIconTitle?(): string | undefined;
  };
}

export class OfferIcon extends SideBarIcon {
  constructor(readonly offer: OfferWithIcon) {
    super({ animation: offer.sideBarJson, extraBarIcon: offer.extraBarIcon, priority: PRIORITY_REDUNDANT });
    this.resetState();
  }

  override resetState(): void {
    const { logic } = this.offer;
    this.available = logic.isIconAvailable();
    if (!this.available) return;
    const timeLeft = logic.getTimeLeft();
    this.setLeftTime(timeLeft);
    this.setAttention(logic.hasIconAttention());
    if (timeLeft > 0) this.setTitle(undefined);
    else this.setTitle(this.attention ? Messages.get('Ready') : logic.getIconTitle?.());
  }

  override onPressed(): void {
    vandrel.offerManager.showOfferWindow(this.offer);
  }

  override getForce(): ForceConfig | undefined {
    return this.offer.force;
  }
}
