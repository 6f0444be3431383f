import { expect, test, vi } from 'vitest';
import { bootConfig } from '../../page/bootConfig';
import { localDeployment } from '../../page/deployments/local';
import { InitByFeature } from '../core/startHooks';
import { collectErrors, startGame } from '../testing/startGame';
import { vandrel } from '../vandrel';
import { Player } from '../words/testing/Player';

const { features } = bootConfig({ version: '1', buildTime: '' }, localDeployment('https://servers.test'));
const hooked = features.filter((name) => InitByFeature[name]);

const failOnce = (feature: string) =>
  vi.spyOn(InitByFeature, feature).mockImplementationOnce(() => {
    throw new Error(`${feature} trips over a record`);
  });

test.each(hooked.filter((name) => name !== 'playbutton'))(
  'without %s, which fails at its start, the map comes and a level is won',
  (feature) => {
    failOnce(feature);
    const places: string[] = [];
    const reports = collectErrors(() => {
      const player = new Player({ level: 61, coins: 100 });
      player.app.showMap();
      places.push(player.place);
      player.opens();
      player.solves();
      places.push(player.place);
      player.app.closeWindow();
    });
    expect(reports).toEqual([expect.stringContaining(`${feature} trips over a record`)]);
    expect(vandrel.environment.isMainScene()).toBe(true);
    expect(places[1]).not.toBe(places[0]);
  },
);

test('every feature that has a hook is switched on', () => {
  expect(Object.keys(InitByFeature).filter((name) => !features.includes(name))).toEqual([]);
});

test('without the button that opens the next level the start is given up', () => {
  failOnce('playbutton');
  expect(() => startGame({ level: 3 })).toThrow('playbutton trips over a record');
});
