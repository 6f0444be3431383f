import { Messages } from '../../bundles/Messages';
import { AlertWindow } from '../../scenes/windows/AlertWindow';
import { vandrel } from '../../vandrel';

/** A text of the connector's, or one of its result codes. */
export type PurchaseErrorCode = string | number;

interface ErrorWindow {
  icon: string;
  title: string;
  text: string;
  /** In place of a text that promises a late delivery. */
  noLateText?: string;
}

const CONTACT_SUPPORT = {
  icon: 'support',
  title: 'PurchaseError.FailedTitle',
  text: 'PurchaseError.ContactSupport',
};

export const ERROR_WINDOWS: Record<PurchaseErrorCode, ErrorWindow> = {
  not_connected: {
    icon: 'not_connected',
    title: 'PurchaseError.NotConnectedTitle',
    text: 'PurchaseError.NotConnected',
  },
  product_not_found: {
    icon: 'not_found',
    title: 'PurchaseError.NotFoundTitle',
    text: 'PurchaseError.NotFound',
  },
  purchase_already_open: {
    icon: 'in_progress',
    title: 'PurchaseError.AlreadyOpenTitle',
    text: 'PurchaseError.AlreadyOpen',
  },
  email_required: {
    icon: 'email',
    title: 'PurchaseError.EmailRequiredTitle',
    text: 'PurchaseError.EmailRequired',
  },
  invalid_email: {
    icon: 'email',
    title: 'PurchaseError.InvalidEmailTitle',
    text: 'PurchaseError.InvalidEmail',
  },
  purchase_insufficient_funds: {
    icon: 'no_funds',
    title: 'PurchaseError.InsufficientFundsTitle',
    text: 'PurchaseError.InsufficientFunds',
  },
  purchase_unknown_error: {
    icon: 'failed',
    title: 'PurchaseError.FailedTitle',
    text: 'PurchaseError.Unknown',
    noLateText: 'PurchaseError.UnknownContactSupport',
  },
  purchase_terminated: {
    icon: 'in_progress',
    title: 'PurchaseError.TerminatedTitle',
    text: 'PurchaseError.Terminated',
  },
  purchase_pending: {
    icon: 'in_progress',
    title: 'PurchaseError.PendingTitle',
    text: 'PurchaseError.Pending',
  },
  purchase_timeout: { icon: 'timeout', title: 'PurchaseError.TimeoutTitle', text: 'PurchaseError.Timeout' },
  // The result codes "failed" and "cancelled".
  1: CONTACT_SUPPORT,
  2: CONTACT_SUPPORT,
};

export function showPurchaseError(code: PurchaseErrorCode): void {
  const row = ERROR_WINDOWS[code];
  if (!row) {
    // A store may answer with a code that has no text, and its key would tell the player nothing.
    const key = `PurchaseError.${code}`;
    vandrel.notification.create(Messages.get(Messages.has(key) ? key : 'PurchaseError.FailedTitle'));
    return;
  }
  const { icon, title, noLateText } = row;
  const text = noLateText && !connector.payments.canDeliverLate() ? noLateText : row.text;
  vandrel.focusManager.showWindow(
    { focus: 'PurchaseError', stack: true },
    () => new AlertWindow({ icons: 'purchase_error', icon, title, text, button: 'OK' }),
  );
}
