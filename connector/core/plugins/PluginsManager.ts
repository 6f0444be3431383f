/*
 * Looks after the plugins of one service, from detection through connecting and retrying to
 * removal, and sums up their states in one status. An attempt runs through a chain of steps and
 * carries a number in `plugin.connectAttempt`; an answer whose number no longer matches is not
 * allowed to change the status. Results pass through `setPluginStatus` to `updateStatus`, which
 * raises `changeStatus` only when the common status changes. Running requests are counted, and
 * `refreshPlugins` waits for them to end. `connector.sdk` must exist before a manager is
 * constructed, and the connector's timeouts and config before it connects.
 */
import { ConnectorActionPlayer, type Step } from '../ConnectorActionPlayer';
import { ConnectorEventEmitter, type EventMap } from '../ConnectorEventEmitter';
import { connector } from '../connector';
import {
  CODE_SUCCEED,
  STATUS_CONNECTED,
  STATUS_DISABLED,
  STATUS_DISCONNECTED,
  type Status,
} from '../constants';
import { ERRORS } from '../errors';
import { once } from '../utils/callbacks';
import { attempt } from '../utils/throwAsync';
import { parseInterval } from '../utils/values';
import type { BasePlugin, StatusCallback } from './BasePlugin';
import type { ManagerEvents } from './events';

/**
 * Log events that are passed on from each installed plugin under the same name.
 */
const CHANNELS = ['stream:logs', 'stream:error', 'stream:debug', 'stream:console'] as const;

/**
 * The constructor takes no arguments, because `refreshPlugins` creates the instances itself.
 */
export type PluginClass<P extends BasePlugin> = new () => P;

export interface ManagerOptions<P extends BasePlugin> {
  /**
   * Asked anew at each refresh. The order of the classes counts: the first becomes the main
   * plugin.
   */
  detector: () => PluginClass<P>[];
}

/** Installs the plugins that serve one service, keeps them connected and speaks for all of them. */
export class PluginsManager<
  P extends BasePlugin = BasePlugin,
  Events extends ManagerEvents & EventMap<Events> = ManagerEvents,
> extends ConnectorEventEmitter<Events> {
  static readonly CONNECT_TIMEOUT = '20 seconds';
  /**
   * Indexed by the plugin's `retryStep`; once the list is used up, its last entry repeats.
   */
  static readonly RETRY_DELAYS = ['15 seconds', '30 seconds', '1 minute', '2 minutes', '5 minutes'];
  /** Counts for all managers together, so that no two attempts of a run have the same number. */
  static connectAttempts = 0;

  readonly detector: () => PluginClass<P>[];
  /** In the order of their installation; the first is the main one. */
  plugins: P[] = [];
  /**
   * The status last raised with `changeStatus`, kept to hold back repeats.
   */
  sentStatus?: Status;
  requestsRunning = 0;
  /**
   * What waits for the running requests to end, in the order of asking.
   */
  idleCallbacks: (() => void)[] = [];

  constructor(options: ManagerOptions<P>) {
    super();
    this.detector = options.detector;
    // Goes through the current list at each event, so plugins installed later are served too, and
    // several may share one kit.
    connector.sdk.on('sdkEvent', (name: string, ...args: unknown[]) => {
      for (const plugin of this.plugins) if (plugin.sdk === name) plugin.onSdkEvent(...args);
    });
  }

  /** Itself, with the events that all managers have: of a subclass's `Events` the compiler knows no arguments here. */
  private get common(): ConnectorEventEmitter<ManagerEvents> {
    return this as ConnectorEventEmitter<ManagerEvents>;
  }

  /** One listener that fails must not keep a purchase, an ad or a login from its answer, and lock the game. */
  override trigger<Name extends keyof Events & string>(event: Name, ...args: Events[Name]): void {
    // Loops over a copy, since a listener may unsubscribe while it runs, as the one in
    // `whenConnected` does.
    for (const listener of [...(this.bindings[event] ?? [])]) attempt(() => listener(...args));
  }

  onPluginInstalled(plugin: P): void {
    // Lets a plugin ask for its own connection, for instance after an attempt that ended because
    // permission was not asked.
    plugin.on('connectRequested', () => this.connectPlugin(plugin));
    // The plugin's name and the code move into the event name: code "late" from "android" is
    // raised as "error:details:android:late", with only the remaining details as arguments.
    plugin.on('error:details', (code: unknown, ...details: unknown[]) =>
      this.common.trigger(`error:details:${plugin.pluginName}:${code}`, ...details),
    );
    for (const channel of CHANNELS) plugin.proxyEvent(this.common, channel);
  }

  isConnected(): boolean {
    return this.plugins.some((plugin) => plugin.isConnected());
  }

  /**
   * One connected plugin is enough for "connected". "Disabled" needs all of them to be disabled,
   * which also holds for an empty list; one disabled and one failed plugin give "disconnected".
   */
  getStatus(): Status {
    if (this.isConnected()) return STATUS_CONNECTED;
    const isDisabled = this.plugins.every((plugin) => plugin.status === STATUS_DISABLED);
    return isDisabled ? STATUS_DISABLED : STATUS_DISCONNECTED;
  }

  /** Reports the common status once it means something: one plugin serves, or every one has decided. */
  updateStatus(detail?: unknown): void {
    if (!this.isConnected() && !this.plugins.every((plugin) => plugin.status)) return;
    const status = this.getStatus();
    if (status === this.sentStatus) return;
    // Noted before the event is raised, so that an update caused by a listener is compared with
    // this status and not with the one before.
    this.sentStatus = status;
    this.common.trigger('changeStatus', status, detail);
  }

  detectPlugins(): PluginClass<P>[] {
    return this.detector();
  }

  /** Waits until no purchase or ad runs, which would lose its plugin midway. */
  refreshPlugins(): void {
    this.whenIdle(() => {
      const classes = this.detectPlugins();
      // The same classes in the same order keep their instances and connections. A mere change of
      // order counts as a difference, because the first plugin is the main one.
      const isSame =
        classes.length === this.plugins.length &&
        classes.every((PluginType, index) => this.plugins[index]!.constructor === PluginType);
      if (isSame) return;
      this.installPlugins(classes.map((PluginType) => new PluginType()));
      this.connect();
    });
  }

  installPlugins(plugins: P[]): void {
    this.removePlugins();
    for (const plugin of plugins) this.installPlugin(plugin);
  }

  removePlugins(): void {
    for (const plugin of [...this.plugins]) this.removePlugin(plugin);
  }

  /**
   * The listeners are attached before `onCreated`, so nothing that the plugin raises there is
   * lost, and `pluginChanged` follows when the plugin is ready for use.
   */
  installPlugin(plugin: P): void {
    console.log('[connector] create plugin', plugin.pluginType, plugin.pluginName);
    this.plugins.push(plugin);
    this.onPluginInstalled(plugin);
    plugin.onCreated();
    this.common.trigger('pluginChanged', plugin);
    this.updateStatus();
  }

  /**
   * The plugin is disconnected while its listeners are still attached, and purged only after
   * `pluginRemoved`. It leaves the list last, so listeners can still find it there.
   */
  removePlugin(plugin: P): void {
    console.log('[connector] remove plugin', plugin.pluginType, plugin.pluginName);
    this.disconnectPlugin(plugin);
    plugin.onRemoved();
    this.common.trigger('pluginRemoved', plugin);
    plugin.purge();
    this.plugins = this.plugins.filter((other) => other !== plugin);
  }

  getPlugins(): P[] {
    return this.plugins;
  }

  getPlugin(): P | undefined {
    return this.plugins[0];
  }

  getName(): string | undefined {
    return this.getPlugin()?.pluginName;
  }

  oneOf(...names: string[] | [readonly string[]]): boolean {
    return this.plugins.some((plugin) => plugin.oneOf(...names));
  }

  /**
   * Can be called repeatedly: `connectPlugin` skips what is connected or connecting.
   */
  connect(): void {
    for (const plugin of [...this.plugins]) this.connectPlugin(plugin);
  }

  disconnect(): void {
    for (const plugin of [...this.plugins]) this.disconnectPlugin(plugin);
  }

  /** Hook: may hold a plugin back until the player has agreed. */
  askPluginPermission(_plugin: P, callback: StatusCallback): void {
    callback(STATUS_CONNECTED);
  }

  /** Hook: what the service needs before a connected plugin is of use. */
  loadConfigs(_plugin: P, callback: StatusCallback): void {
    callback(STATUS_CONNECTED);
  }

  /**
   * The one way into an attempt, used by `connect`, by `retry`, by the retry timer and by the
   * plugin's own request. Any pending retry is cancelled first, so that it cannot start another
   * attempt later.
   */
  connectPlugin(plugin: P): void {
    if (plugin.isConnecting() || plugin.isConnected()) return;
    this.cancelRetry(plugin);
    const attempt = ++PluginsManager.connectAttempts;
    plugin.connectAttempt = attempt;
    console.log('[connector] connecting', plugin.pluginType, plugin.pluginName);

    // Answers may come after a time-out, a disconnect or a newer attempt.
    const isCurrent = () => plugin.connectAttempt === attempt;
    let connectDetail: unknown;
    const { timeouts } = connector;
    let timer: ReturnType<typeof timeouts.setTimeout> | undefined;

    // Stands before the timer, so the time that a player takes to decide does not count towards
    // the 20 seconds.
    const askPermission: Step = (next, fail) =>
      this.askPluginPermission(plugin, (status, detail) => {
        if (!isCurrent()) return;
        if (status === STATUS_CONNECTED) next();
        else fail(status, detail);
      });
    // Limits the kit, the plugin's own connecting and the configs together, not each of them.
    // `player` is assigned further down, which is in time because the call-back runs only later.
    const startTimer: Step = (next) => {
      timer = timeouts.setTimeout(
        () => player.stop(STATUS_DISCONNECTED, ERRORS.CONNECT.TIMEOUT),
        parseInterval(PluginsManager.CONNECT_TIMEOUT),
      );
      next();
    };
    const loadSdk: Step = (next, fail) => {
      if (!plugin.sdk) {
        next();
        return;
      }
      connector.sdk.loadSdk(plugin.sdk, (code) => {
        if (!isCurrent()) {
          // Too late for this attempt, in time to spare the player the wait for the next.
          if (code === CODE_SUCCEED && plugin.retryTimeout) this.connectPlugin(plugin);
        } else if (code === CODE_SUCCEED) next();
        else fail(STATUS_DISCONNECTED, ERRORS.CONNECT.SDK_FAILED);
      });
    };
    const connect: Step = (next, fail) =>
      plugin._connect((status, detail) => {
        if (!isCurrent()) return;
        // Kept because it is reported when the whole chain succeeds, and serves as the detail when
        // loading the configs fails without one.
        connectDetail = detail;
        if (status === STATUS_CONNECTED) next();
        else fail(status, detail);
      });
    const loadConfigs: Step = (next, fail) =>
      this.loadConfigs(plugin, (status, detail) => {
        if (!isCurrent()) return;
        if (status === STATUS_CONNECTED) next();
        else fail(status, detail ?? connectDetail);
      });

    // Ends the attempt for success, failure and time-out alike. After `disconnectPlugin` the
    // number no longer matches, so only the timer is cleared and the status set there stands.
    const finish = (status: Status = STATUS_DISCONNECTED, detail?: unknown) => {
      timeouts.clearTimeout(timer);
      if (!isCurrent()) return;
      // Cleared before the status is told, so listeners no longer see the plugin as connecting.
      plugin.connectAttempt = undefined;
      this.setPluginStatus(plugin, status, detail);
      if (status === STATUS_CONNECTED) plugin.retryStep = 0;
      else if (status === STATUS_DISCONNECTED && detail !== ERRORS.CONNECT.PERMISSION_NOT_ASKED) {
        // Only a plain failure is tried again. A disabled plugin, or one whose permission was not
        // asked, rests until something calls for a connection.
        this.scheduleRetry(plugin);
      }
    };
    const player = new ConnectorActionPlayer([askPermission, startTimer, loadSdk, connect, loadConfigs]);
    player.onFailure((status, detail) => finish(status as Status | undefined, detail));
    player.play(() => finish(STATUS_CONNECTED, connectDetail));
  }

  /**
   * With steps 0 to 4 the waits are 15, 30, 60, 120 and 300 seconds; from then on the index stays
   * at 4. A successful connection or a disconnect sets the step back to 0.
   */
  scheduleRetry(plugin: P): void {
    if (connector.config.disableReconnect) return;
    const delays = PluginsManager.RETRY_DELAYS;
    const delayMs = parseInterval(delays[Math.min(plugin.retryStep, delays.length - 1)]!);
    plugin.retryStep++;
    console.log('[connector] retry', plugin.pluginType, plugin.pluginName, 'in', delayMs / 1000, 's');
    plugin.retryTimeout = connector.timeouts.setTimeout(() => {
      // Elsewhere a set `retryTimeout` means that the plugin is waiting, so it must not outlive
      // the timer.
      plugin.retryTimeout = undefined;
      this.connectPlugin(plugin);
    }, delayMs);
  }

  cancelRetry(plugin: P): void {
    connector.timeouts.clearTimeout(plugin.retryTimeout);
    plugin.retryTimeout = undefined;
  }

  /** Connects at once what waits for its next attempt. */
  retry(): void {
    // The step is not reset, so if this attempt fails too, the next wait is still the longer one.
    for (const plugin of [...this.plugins]) if (plugin.retryTimeout) this.connectPlugin(plugin);
  }

  /**
   * Dropping the attempt number makes all answers still on their way outdated. No retry is
   * scheduled, so the plugin stays off until it is connected again.
   */
  disconnectPlugin(plugin: P): void {
    plugin.connectAttempt = undefined;
    plugin.retryStep = 0;
    this.cancelRetry(plugin);
    this.setPluginStatus(plugin, STATUS_DISCONNECTED);
  }

  /** Counts a request that must keep its plugin until it ends, which is when the returned call-back runs. */
  startRequest<A extends unknown[]>(callback: (...args: A) => void): (...args: A) => void {
    this.requestsRunning++;
    // Wrapped in `once`, so that a partner's kit answering twice cannot lower the count twice.
    return once((...args: A) => {
      this.requestsRunning--;
      // Runs before anything that waits, so the result is delivered while its plugin is still
      // installed. If it starts another request, the waiting calls stay queued.
      callback(...args);
      if (!this.isIdle()) return;
      const waiting = this.idleCallbacks;
      // Emptied before the loop, so that a call which has to queue again is kept for the next
      // time.
      this.idleCallbacks = [];
      for (const run of waiting) run();
    });
  }

  isIdle(): boolean {
    return this.requestsRunning === 0;
  }

  whenIdle(callback: () => void): void {
    if (this.isIdle()) callback();
    else this.idleCallbacks.push(callback);
  }

  setPluginStatus(plugin: P, status: Status, detail?: unknown): void {
    // An unchanged status raises nothing, so a second failure in a row is silent here as well.
    if (plugin.status === status) return;
    console.log('[connector] setStatus', plugin.pluginType, plugin.pluginName, status);
    plugin.setStatus(status);
    plugin.onStatusChanged(status);
    // The common status goes out before the plugin's own event, so a `pluginChangeStatus` listener
    // finds it already up to date.
    this.updateStatus(detail);
    this.common.trigger('pluginChangeStatus', plugin, status, detail);
  }

  /**
   * Runs the call-back once: at once if a plugin is connected, otherwise at the next "connected"
   * report. Other statuses keep it waiting, so it may never run.
   */
  whenConnected(callback: () => void): void {
    if (this.isConnected()) {
      callback();
      return;
    }
    const subscription = this.common.on('changeStatus', (status: Status) => {
      if (status !== STATUS_CONNECTED) return;
      // Unsubscribes first, so that later reconnects do not run the call-back again.
      subscription.clear();
      callback();
    });
  }
}
