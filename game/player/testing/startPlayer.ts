import { vi } from 'vitest';
import * as neutral from '../../boot/toCome';
import { EventEmitter } from '../../core/EventEmitter';
import { vandrel } from '../../vandrel';
import { ExpHelper } from '../account/ExpHelper';
import { Settings } from '../account/Settings';
import { User } from '../account/User';
import { Flags } from '../Flags';
import { Information } from '../stats/Information';
import { PlaySession } from '../stats/PlaySession';
import { DataSlots } from '../store/DataSlots';
import { type Device, startStore } from './createStore';

/** What the tests look at, and change. */
export interface Start {
  /** Bodies posted to the game's server, by path. */
  posts: [path: string, body: unknown][];
  /** Whether the server answers. */
  isOnline: boolean;
  sendTasks: string[];
  /** Names and parameters of the metric events. */
  events: [name: string, parameters: unknown][];
  /** Raises what the connector's metrics and others raise. */
  bus: EventEmitter;
}

/** A start of the app on the device, as far as the player's records go. */
export function startPlayer(
  device: Device,
  given: Partial<Start> = {},
  UserClass: new (isNew: boolean) => User = User,
): Start {
  startStore(device);
  const start: Start = {
    posts: [],
    isOnline: true,
    sendTasks: [],
    events: [],
    bus: new EventEmitter(),
    ...given,
  };
  fakeConnector(start);
  fakeServer(start);
  const counter = { aim: { types: ['hard'] } };
  Object.assign(vandrel, {
    allInitialized: true,
    config: {
      ...vandrel.config,
      type: 'board',
      version: '1.517.3',
      languages: ['en', 'de'],
      deployment: 'https://game',
      restApiURL: 'https://game/rest',
    },
    timeouts: { setInterval() {}, setTimeout() {} },
    metrics: { logEvent: (name: string, parameters: unknown) => start.events.push([name, parameters]) },
    abExperiments: new neutral.ABExperiments(),
    backwardCompatibility: new neutral.BackwardCompatibility(),
    paymentsHistory: new neutral.PaymentsHistory(),
    missionManager: new neutral.MissionManager(),
    offerManager: new neutral.OfferManager(),
    eventBus: new EventEmitter(),
    effects: { fire() {} },
    aims: { getTarget: () => counter, showTarget() {} },
    skins: { getSlot() {} },
    resolution: {},
    environment: { getScreen: () => 'game', setLocationId() {} },
    focusManager: { getFocus: () => false },
    flags: undefined,
  });
  vandrel.dataSlots = new DataSlots();
  vandrel.flags = new Flags();
  vandrel.playSession = new PlaySession();
  vandrel.info = new Information();
  ExpHelper.Initialize();
  const isNew = !vandrel.dataLoader.haveSavedData();
  vandrel.settings = new Settings();
  vandrel.user = new UserClass(isNew) as typeof vandrel.user;
  if (isNew) vandrel.user.initializeNewPlayer();
  return start;
}

function fakeConnector({ sendTasks, bus }: Start): void {
  let userId = 'player-123';
  const on = bus.on.bind(bus);
  const plugin = { on, oneOf: () => false, getStatus: () => 'connected', isLoggedIn: () => false };
  Object.assign(connector, {
    NONE: 'none',
    STATUS_DISABLED: 'disabled',
    config: { norest: false },
    info: { ...connector.info, language: 'de', deviceID: '', changeLanguage() {} },
    platform: {
      ...connector.platform,
      on,
      getUserID: () => userId,
      setUserID: (id: string) => {
        userId = id;
      },
      isTester: () => false,
    },
    synchronizer: { addSendTask: (name: string) => void sendTasks.push(name) },
    social: { ...plugin },
    payments: { ...plugin },
    ads: { ...plugin },
    notifications: { isPermitted: () => false },
    player: { name: '', on },
    metrics: { on, setChannel() {}, getDaysSinceRegistration: () => 1 },
    _metrics: { getDayStart: () => 0 },
  });
}

function fakeServer(start: Start): void {
  class Request {
    status = 0;
    responseText = '';
    onload?: () => void;
    onerror?: () => void;
    private path = '';
    open(_method: string, address: string) {
      this.path = address.replace(vandrel.config.restApiURL, '');
    }
    setRequestHeader() {}
    send(body: string) {
      start.posts.push([this.path, JSON.parse(body)]);
      this.status = start.isOnline ? 200 : 0;
      (start.isOnline ? this.onload : this.onerror)?.();
    }
  }
  vi.stubGlobal('XMLHttpRequest', Request);
}
