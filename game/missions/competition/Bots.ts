import { EventEmitter } from '../../core/EventEmitter';
import { parseInterval } from '../../core/intervals';
import { PseudoRandom } from '../../core/PseudoRandom';
import { shape } from '../../core/shapes';
import { vandrelEvents } from '../../core/vandrelEvents';
import { readProfile } from '../../hud/tables';
import { TYPES } from '../../player/store/storageKeys';
import { vandrel } from '../../vandrel';

export type BotId = string | number;

export interface BotProfile {
  id: BotId;
  name: string;
  /** Address of a picture. */
  avatar?: string;
  /** A fill-in, for which "updateBotInfo" may still bring a real profile. */
  fake?: boolean;
}

export const BOT_ID = shape.where((id): id is BotId => typeof id === 'string' || typeof id === 'number');

const PROFILES = shape.list(shape.record({ id: BOT_ID, name: shape.text(), avatar: shape.text() }));
const POOL_SIZE = 50;
const HIGHEST_FAKE_ID = 1_000_000;
const FAKE_NAMES = [
  ...['Sophia', 'James', 'Emily', 'Michael', 'Olivia', 'David', 'Charlotte', 'Andrew', 'Isabella', 'Robert'],
  ...['Grace', 'William', 'Hannah', 'Daniel', 'Victoria', 'John', 'Amelia', 'Thomas', 'Elizabeth', 'Matthew'],
];

/** Names and pictures for the player's opponents: of real players where the server has given enough. */
export class Bots extends EventEmitter<{
  updateBots: [];
  /** A real profile under the id of the fill-in that it replaces. */
  updateBotInfo: [profile: BotProfile];
}> {
  static readonly RELOAD_INTERVAL = '30 minutes';

  /** Not yet given out. */
  bots: BotProfile[] = [];
  /** Given out in this run, and waiting for a real profile. */
  readonly fakeBots: BotProfile[] = [];
  reloading = false;

  constructor() {
    super();
    const { config, missionManager, timeouts } = vandrel;
    const hasRaces = config.features.includes('score_bar') || config.regime === 'knockout';
    if (!hasRaces && !missionManager.hasCompetitions()) return;
    this.load();
    this.reload();
    timeouts.setInterval(() => this.reload(), parseInterval(Bots.RELOAD_INTERVAL));
    connector.platform.on('userIdChanged', () => this.forget());
  }

  load(): void {
    this.bots = listOthers(vandrel.dataLoader.read(TYPES.COMPETITION_PLAYERS, PROFILES));
  }

  save(): void {
    vandrel.dataLoader.save(TYPES.COMPETITION_PLAYERS, this.bots);
  }

  getAmount(): number {
    return this.bots.length;
  }

  reload(): void {
    if (this.reloading || vandrel.config.norest) return;
    this.reloading = true;
    vandrel.metrics.logEvent(vandrelEvents.DEBUG.BOTS_LOAD);
    const userId = connector.platform.getUserID();
    connector.multi.bots.get(POOL_SIZE, (answer) => {
      this.reloading = false;
      if (userId !== connector.platform.getUserID()) this.reload();
      else if (Array.isArray(answer)) this.refill(listOthers(answer));
    });
  }

  /** Whoever has signed in may be in the pool, under the id that the server shows to others. */
  private forget(): void {
    this.bots = [];
    this.save();
    this.reload();
  }

  /** Takes them out of the pool, so that no two races have the same opponent. */
  listBots(count: number): BotProfile[] {
    const taken = this.bots.splice(0, count);
    for (let index = 0; taken.length < count; index++) {
      const bot = { id: this.drawFakeId(), name: FAKE_NAMES[index % FAKE_NAMES.length]!, fake: true };
      this.fakeBots.push(bot);
      taken.push({ ...bot });
    }
    this.save();
    this.reload();
    return taken;
  }

  private refill(profiles: BotProfile[]): void {
    this.bots = [];
    for (const profile of profiles) {
      const fake = this.fakeBots.pop();
      if (fake) this.trigger('updateBotInfo', { ...profile, id: fake.id });
      else this.bots.push(profile);
    }
    this.trigger('updateBots');
    this.save();
    vandrel.metrics.logEvent(vandrelEvents.DEBUG.BOTS_LOAD_SUCCESS);
  }

  /** A table cannot show two rows of one id. */
  private drawFakeId(): number {
    let id = PseudoRandom.GET().random(0, HIGHEST_FAKE_ID);
    while (this.fakeBots.some((bot) => bot.id === id)) id = (id + 1) % HIGHEST_FAKE_ID;
    return id;
  }
}

function listOthers(profiles: readonly unknown[]): BotProfile[] {
  const ownId = connector.platform.getUserID();
  return profiles
    .map(readProfile)
    .filter(
      (profile): profile is BotProfile =>
        Boolean(profile.name) && profile.id !== undefined && `${profile.id}` !== ownId,
    )
    .slice(0, POOL_SIZE);
}
