/** What is bought. */
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';

type Callback = () => void;

export class PaymentsLogic extends EventEmitter<NoEvents> {
  pendingPurchaseToRestore?: object;
}

export class PaymentsHistory {
  onAddPaymentListeners: Record<string, Callback> = {};
  /** The payer bracket: none. */
  classify(): number {
    return 0;
  }
  isPayer(): boolean {
    return false;
  }
  getLastPaymentTime(): number | undefined {
    return undefined;
  }
}

export interface PaymentsToCome {
  Product?: { HARD_TO_USD: number };
  Products?: Record<string, { reward?: unknown }>;
  VirtualProducts?: Record<string, { price: number } | undefined>;
}
