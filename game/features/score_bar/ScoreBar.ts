import type { Next } from '../../core/ActionPlayer';
import { EventEmitter } from '../../core/EventEmitter';
import { PseudoRandom } from '../../core/PseudoRandom';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { GameBase } from '../../levels/game/GameBase';
import type { BotProfile } from '../../missions/competition/Bots';
import { AdsLimits } from '../../shop/ads/AdsLimits';
import { Avatar, COMPETITION_PLAYER_ID } from '../../ui/widgets/Avatar';
import { vandrel } from '../../vandrel';
import { clearHandOver, PRIZES, type Prize } from './prizes';
import { ScoreBarRewardWindow } from './ScoreBarRewardWindow';

declare module '../../core/config' {
  interface Availables {
    SCORE_BAR: Availability;
  }
}

export interface Racer extends BotProfile {
  /** The player, and no opponent. */
  user?: boolean;
}

/** Only in a snapshot. */
export interface ScoreBarInfo {
  prize: string;
}

const CHEER_MS = 1500;
const NEW_OPPONENT_MS = 1200;

/** The race inside a level: each full bar beats an opponent and wins a letter. Nobody loses it. */
export class ScoreBar extends EventEmitter<{ updatePoints: []; completeStage: []; updateStage: [] }> {
  static readonly PLAYERS_AMOUNT = 20;
  static readonly PRIZES = PRIZES;

  stage = 0;
  /** The goals of the stages that are won. */
  total = 0;
  currentGoal: number;
  currentPoints = 0;
  readonly players: Racer[] = vandrel.bots.listBots(ScoreBar.PLAYERS_AMOUNT);
  readonly user: Racer = describeUser();
  prize: Prize;
  movingNextStage = false;

  constructor(
    readonly game: GameBase,
    saved?: ScoreBarInfo,
  ) {
    super();
    Avatar.preload([...this.players, this.user]);
    this.currentGoal = game.calcScoreBarGoal(0);
    this.updatePoints();
    // A level that goes on has had the prizes of these.
    while (this.isStageCompleted()) this.advance();
    this.prize = listPrizes().find(({ id }) => id === saved?.prize) ?? drawPrize();
    game.score.on('onUpdate', () => this.updatePoints(), game);
  }

  static isAvailable(): boolean {
    return vandrel.user.checkAvailable(vandrel.config.availables.SCORE_BAR);
  }

  /** The opponent. */
  getPlayer(): Racer {
    return this.players[this.stage % this.players.length]!;
  }

  isStageCompleted(): boolean {
    return this.currentPoints >= this.currentGoal;
  }

  /** From 0 to 1. */
  calcPercent(): number {
    return Math.min(1, this.currentPoints / this.currentGoal);
  }

  getInfo(): ScoreBarInfo {
    return { prize: this.prize.id };
  }

  /** The level's stages wait until it is over. */
  nextStage(): void {
    const { focusManager, timeouts } = vandrel;
    const { counter } = this.game;
    let isReleased = false;
    const release = () => {
      if (isReleased) return;
      isReleased = true;
      clearHandOver();
      this.movingNextStage = false;
      this.trigger('updatePoints');
      counter.dec();
    };
    const cheer = (next: Next) => {
      this.movingNextStage = true;
      counter.inc();
      // Another flow may take the screen for good, and the wheel must not stay dead then.
      focusManager.whenFreeFocus(release);
      this.showControls();
      this.trigger('completeStage');
      timeouts.setTimeout(next, CHEER_MS);
    };
    const moveOn = (next: Next) => {
      this.advance();
      vandrel.metrics.logEvent(vandrelEvents.SCORE_BAR_COMPLETE_STAGE);
      this.trigger('updateStage');
      this.prize = drawPrize();
      timeouts.setTimeout(next, NEW_OPPONENT_MS);
    };
    // The focus ends first: the stages that follow may want one of their own.
    const finish = (next: Next) => {
      next();
      release();
    };
    const actions = [cheer, (next: Next) => this.givePrize(next), moveOn, finish];
    focusManager.display({ focus: 'ScoreBarRewardWindow', stack: true, actions });
  }

  showControls(): void {
    const { boosters, focusManager } = vandrel;
    const available = boosters.listBoosters().filter((booster) => booster.isAvailable());
    focusManager.showControlsWhileFocused([
      ...available.map((booster) => booster.getControlId()),
      'cookieJar',
    ]);
  }

  /** For a video when one can be shown, else for nothing. */
  private givePrize(next: Next): void {
    const { prize } = this;
    if (vandrel.adsLimits.state(AdsLimits.TYPES.SCORE_BAR) !== AdsLimits.STATE_READY) {
      prize.receive(next);
      return;
    }
    const onAccept = () => {
      prize.receive(next);
      vandrel.metrics.logEvent(vandrelEvents.SCORE_BAR_ACCEPT_REWARD);
    };
    new ScoreBarRewardWindow({ image: prize.image, avatar: true, onAccept, onReject: next });
  }

  private advance(): void {
    this.stage++;
    this.total += this.currentGoal;
    this.currentGoal = this.game.calcScoreBarGoal(this.stage);
    this.currentPoints = this.game.score.getPoints() - this.total;
  }

  private updatePoints(): void {
    this.currentPoints = this.game.score.getPoints() - this.total;
    this.trigger('updatePoints');
  }
}

function describeUser(): Racer {
  const { name, avatar } = vandrel.user.getPlayerInfo();
  return { id: connector.platform.getUserID() ?? COMPETITION_PLAYER_ID, name, avatar, user: true };
}

const listPrizes = () => PRIZES[vandrel.config.type]!;

function drawPrize(): Prize {
  const lots = listPrizes().flatMap((prize) => Array<Prize>(prize.probability ?? 1).fill(prize));
  return PseudoRandom.GET().choose(lots)!;
}
