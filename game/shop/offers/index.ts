export { Offer } from './Offer';
export { OfferButtonComponent } from './OfferButtonComponent';
export type { Logic, OfferConfig } from './OfferConfig';
export { OfferLogic, StagedOfferLogic } from './OfferLogic';
export { OfferManager } from './OfferManager';
export { Offers } from './Offers';
export { OfferPropertySource, OfferWindowController, showCollecting } from './OfferWindowController';
export { PackOfferComponent } from './PackOfferComponent';

export { PackWindow } from './PackWindow';
export { PackOfferLogic } from './starterPack';
