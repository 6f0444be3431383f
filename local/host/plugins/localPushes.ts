/*
 * Plans the page's notifications, shows them when due and tells the page when one is opened. Plans
 * are stored with an absolute time, and a single timer waits for the next of them. deliverDue is
 * the centre: it runs at the start, after a clock change and after each new plan, shows what is
 * due and sets the timer again.
 */
import { Action, Choice, Listing } from '../../controls';
import { type HostPlugin, LONGEST_WAIT_MS, SUCCEEDED } from '../HostPlugin';
import type { PhoneHost } from '../PhoneHost';

const PERMITTED = 'permitted';

type Push = { id: number; code: string; title: string; message: string };
type Plan = Push & { when: number };

/** The phone's notifications. It has no timer of its own without a page: what fell due meanwhile shows at the start. */
export function localPushes(phone: PhoneHost) {
  const permission = phone.openStore<boolean>('push-permission', { endsWithApp: true });
  const plans = phone.openStore<Plan>('pushes', { endsWithApp: true });
  const outcome = new Choice('When the app asks', ['allow', 'ask', 'deny']);
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** The next first. */
  const listPlans = () =>
    plans
      .list()
      .map(([, plan]) => plan)
      .sort((one, other) => one.when - other.when);

  function deliver({ id, code, title, message }: Plan): void {
    // Removed before the permission is checked, so a push that falls due while denied is lost and
    // does not show up later.
    plans.delete(String(id));
    if (!permission.get(PERMITTED)) return;
    const buttons = { open: 'Open', dismiss: 'Dismiss' };
    phone.sheets.show({ look: 'notification', title, text: message, buttons }, (button) => {
      if (button !== 'open') return;
      // The app comes to the foreground before the page hears of the click.
      phone.setForeground(true);
      phone.send('LocalPushes.clickEvent', { code });
    });
  }

  function deliverDue(): void {
    // Drops the earlier timer, so that however often this runs, only one is waiting.
    clearTimeout(timer);
    for (const plan of listPlans()) if (plan.when <= Date.now()) deliver(plan);
    // One that is due and still listed belongs to a phone that takes no more writes.
    const next = listPlans().find(({ when }) => when > Date.now());
    // Browsers cannot hold a timeout of more than about 24 days, so a long wait is cut. On waking
    // early, deliverDue finds nothing due and waits again.
    if (next) timer = setTimeout(deliverDue, Math.min(next.when - Date.now(), LONGEST_WAIT_MS));
  }

  // A phone that has never been asked answers false, the same as one that denied.
  const answerPermission = () => ({ data: { permitted: permission.get(PERMITTED) ?? false } });

  return {
    title: 'Notifications',
    controls: {
      outcome,
      permit: new Action("Set in the phone's settings", { to: ['allowed', 'denied'] }, ({ to }) =>
        permission.set(PERMITTED, to === 'allowed'),
      ),
      plans: new Listing('Planned', () =>
        listPlans().map(
          ({ when, title, message }) => `${new Date(when).toLocaleString()} ${title}: ${message}`,
        ),
      ),
    },
    listPlans,
    onStart: deliverDue,
    onClockMoved: deliverDue,
    methods: {
      'LocalPushesPlugin.askPermissions': ({ withRequest }: { withRequest?: boolean }) => {
        // Without withRequest the page only learns the present state. An earlier denial does not
        // stop a new request from asking again.
        if (!withRequest || permission.get(PERMITTED)) return answerPermission();
        const title = 'Allow Quillery to send you notifications?';
        const buttons = { allow: 'Allow', deny: "Don't allow" };
        return (reply) =>
          phone.sheets.show(
            { look: 'dialog', title, buttons, back: 'deny', outcome: outcome.get() },
            (button) => {
              // Stored before the reply, because answerPermission reads it from the store.
              permission.set(PERMITTED, button === 'allow');
              reply(answerPermission());
            },
          );
      },
      'LocalPushesPlugin.sendPush': ({ timeout, ...push }: Push & { timeout: number }) => {
        // The delay becomes a moment: 60000 sent at 10:00 is due at 10:01. A push with the same id
        // replaces the earlier plan.
        plans.set(String(push.id), { ...push, when: Date.now() + timeout });
        deliverDue();
        return SUCCEEDED;
      },
      'LocalPushesPlugin.cancelPush': ({ id }: { id: number }) => {
        // The timer may stay set for the cancelled plan; it then finds nothing due and moves on to
        // the next.
        plans.delete(String(id));
        return SUCCEEDED;
      },
    },
  } satisfies HostPlugin;
}
