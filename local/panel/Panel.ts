import type { ControlGroup, ControlInput } from '../controls';
import { element } from '../element';
import { CLOCK_CHANNEL } from '../host/browser/pageClock';
import type { PhoneHost } from '../host/PhoneHost';
import type { ControlUse, ServersState } from '../LocalSite';
import { ControlsView, PLAYERS_LIST } from './ControlsView';
import { Stage } from './Stage';
import { drawDestinations, drawPlayer, PHONES_LIST } from './tabs';
import { button, row, switcher } from './widgets';

const REFRESH_MS = 700;
const SHOWN_CALLS = 100;
const SHOWN_CHARS = 300;
const LEAPS_HOURS = { '+1 min': 1 / 60, '+15 min': 1 / 4, '+1 hour': 1, '+1 day': 24, '+1 week': 168 };
const NO_SERVERS = 'The servers do not answer.';

/** The page on which the game stands beside the controls of its phone and its servers. */
export class Panel {
  private readonly stage = new Stage();
  private readonly time = element('h1');
  private readonly closer = element('a', {}, 'Close the panel');
  private readonly problem = element('p', { className: 'problem', role: 'alert', hidden: true });
  private readonly phones = element('datalist', { id: PHONES_LIST });
  private readonly players = element('datalist', { id: PLAYERS_LIST });
  private readonly phoneView = new ControlsView((id, input) => this.usePhone(id, input));
  private readonly serversView = new ControlsView((id, input) => this.useServers({ id, input }));
  private readonly trafficView = new ControlsView();
  private readonly clockChannel = new BroadcastChannel(CLOCK_CHANNEL);
  private servers: ServersState = { groups: [], clockAheadMs: 0 };

  constructor() {
    document.body.append(this.stage.node, this.drawSide(), this.phones, this.players);
    this.stage.open(Object.fromEntries(new URLSearchParams(location.search)));
    void this.keepFresh();
  }

  private drawSide(): HTMLElement {
    const tabs = {
      'Go to': drawDestinations(this.stage),
      Player: drawPlayer(this.stage),
      Phone: this.phoneView.node,
      Servers: this.serversView.node,
      Traffic: this.trafficView.node,
    };
    const switches = switcher(Object.keys(tabs), (shown) => {
      for (const [name, tab] of Object.entries(tabs)) tab.hidden = name !== shown;
      this.tell();
    });
    const leaps = Object.entries(LEAPS_HOURS).map(([label, hours]) =>
      button(label, () => this.useServers({ id: 'time.forward', input: { hours: String(hours) } })),
    );
    const header = element('header', {}, row(this.time, this.closer), row(...leaps));
    return element(
      'aside',
      {},
      header,
      element('nav', {}, ...switches),
      this.problem,
      ...Object.values(tabs),
    );
  }

  private async keepFresh(): Promise<void> {
    setTimeout(() => this.keepFresh(), REFRESH_MS);
    await this.askServers();
    this.update();
  }

  private usePhone(id: string, input: ControlInput): void {
    this.tell();
    try {
      this.stage.phone?.controls.use(id, input);
    } catch (error) {
      this.tell((error as Error).message);
    }
    this.update();
  }

  private async useServers(use: ControlUse): Promise<void> {
    this.tell();
    if (await this.askServers(use)) this.clockChannel.postMessage(this.servers.clockAheadMs);
    this.update();
  }

  private async askServers(use?: ControlUse): Promise<boolean> {
    const request = use && { method: 'POST', body: JSON.stringify(use) };
    const response = await fetch('panel/servers', request).catch(() => undefined);
    if (!response?.ok) {
      this.tell((await response?.text()) ?? NO_SERVERS);
      return false;
    }
    if (this.problem.textContent === NO_SERVERS) this.tell();
    this.servers = await response.json();
    return true;
  }

  private tell(problem = ''): void {
    this.problem.textContent = problem;
    this.problem.hidden = !problem;
  }

  private update(): void {
    const { phone } = this.stage;
    const { groups, clockAheadMs } = this.servers;
    this.stage.update();
    this.closer.href = `./${location.search}`;
    this.time.textContent = new Date(Date.now() + clockAheadMs).toLocaleString('en-GB', {
      weekday: 'long',
      day: 'numeric',
      month: 'short',
      hour: '2-digit',
      minute: '2-digit',
    });
    const isRequests = ({ id }: { id: string }) => id === 'network.requests';
    this.serversView.show(
      groups.map((group) => ({ ...group, controls: group.controls.filter((one) => !isRequests(one)) })),
    );
    const requests = groups.flatMap(({ controls }) => controls).filter(isRequests);
    this.trafficView.show([describeCalls(phone), { title: 'Servers', controls: requests }]);
    if (!phone) return;
    this.phoneView.show(phone.controls.describe());
    const known = phone.listPhones();
    const ownId = known.find(({ name }) => name === phone.name)?.playerId ?? '';
    for (const input of document.querySelectorAll<HTMLInputElement>(`input[list="${PLAYERS_LIST}"]`)) {
      // A default leaves alone what somebody has typed.
      if (input.defaultValue !== ownId) input.defaultValue = ownId;
    }
    suggest(
      this.phones,
      known.map(({ name, account }) => [name, account.name]),
    );
    suggest(
      this.players,
      known.map(({ playerId = '', account }) => [playerId, account.name]),
    );
  }
}

/** Saves come by the dozen, and would bury the rest. */
function describeCalls(phone?: PhoneHost): ControlGroup {
  const list = (id: string, label: string, isStorage: boolean) => ({
    id,
    label,
    kind: 'listing' as const,
    lines: (phone?.calls ?? [])
      .filter(({ method }) => method.startsWith('LocalStoragePlugin.') === isStorage)
      .slice(-SHOWN_CALLS)
      .map(({ method, options }) => `${method} ${JSON.stringify(options).slice(0, SHOWN_CHARS)}`),
  });
  return {
    title: 'Phone',
    controls: [list('calls', 'Calls of the app', false), list('saves', 'Saves', true)],
  };
}

function suggest(list: HTMLDataListElement, entries: [value: string, label: string][]): void {
  if (list.dataset.shown === String(entries)) return;
  list.dataset.shown = String(entries);
  list.replaceChildren(
    ...entries.filter(([value]) => value).map(([value, label]) => element('option', { value, label })),
  );
}
