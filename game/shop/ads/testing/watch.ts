import { type App, type GameStart, pass, startGame } from '../../../testing/startGame';
import { vandrel } from '../../../vandrel';

export const MINUTE = 60_000;

export type AdChoices = Record<string, string>;

/** A player on the map, whose phone has ads. The choices are those of the panel, by their ids. */
export function startWithAds(options: GameStart = {}, choices: AdChoices = {}): App {
  const prepare = ({ phone, servers }: App) => {
    for (const [id, value] of Object.entries(choices)) {
      (phone.controls.has(id) ? phone.controls : servers.controls).use(id, value);
    }
  };
  const app = startGame({ level: 25, hasAds: true, prepare, ...options });
  app.showMap();
  pass(1000);
  return app;
}

/** Asks for a rewarded video. The list fills with the answers as they come. */
export function askForVideo(limit = 'product', retry?: () => void): string[] {
  const answers: string[] = [];
  const [onSuccess, onFailure] = [() => answers.push('reward'), () => answers.push('failure')];
  vandrel.rewardedAdsManager.playRewarded(limit, onSuccess, onFailure, retry);
  pass(100);
  return answers;
}

/** The stored history of a player who has just paid so many dollars. */
export function paid(dollars: number, time: number): GameStart['stored'] {
  return { quillery_my_payments: { ids: ['gold500'], time: [time], price: [dollars * 100] } };
}
