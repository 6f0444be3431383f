export * from './ads';
export * from './noads';
export * from './offers';
export * from './subscription';
export * from './window';

import './purchases/paymentsTable';

export { type BuyCallback, type BuyOptions, Product } from './products/Product';
export type { ProductRow, VirtualProductRow } from './products/ProductRow';
export { Products } from './products/Products';
export type { PurchaseContext } from './products/PurchaseContext';
export { deliverBought, receiveBoughtRewards, showBoughtRewards } from './products/showBoughtRewards';
export { VirtualProduct } from './products/VirtualProduct';
export { VirtualProducts } from './products/VirtualProducts';
export { PromoCodes } from './promo/PromoCodes';
export { PaymentOverlay } from './purchases/PaymentOverlay';
export { PaymentsHistory } from './purchases/PaymentsHistory';
export { PaymentsLogic } from './purchases/PaymentsLogic';
export { Restorable } from './purchases/Restorable';
export { createRestoreLink, RestorePurchasesButton } from './purchases/RestorePurchasesButton';
export { Terms } from './purchases/Terms';
