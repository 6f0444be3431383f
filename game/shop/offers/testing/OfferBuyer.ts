import { describeOffers } from '../../../../local/describePlayer';
import type { GameStart } from '../../../testing/startGame';
import { vandrel } from '../../../vandrel';
import { Buyer } from '../../testing/Buyer';
import type { Logic } from '../OfferConfig';

/** A player on the map for whom only one offer is due, with that record. */
export function meetOffer(type: number, record: object = {}, start: GameStart = {}): Buyer {
  const stored = { quillery_offers_data: describeOffers({ [type]: record }) };
  return new Buyer('app store', { level: 50, stored, ...start });
}

export function findLogic<OwnLogic extends Logic>(type: number): OwnLogic {
  return vandrel.offerManager.findOffer<OwnLogic>({ type })!.logic;
}

export const readRecord = (type: number) => vandrel.offerManager.getInfo()[type];
