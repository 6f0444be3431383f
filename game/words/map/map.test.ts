import { beforeEach, expect, test, vi } from 'vitest';
import { Reward } from '../../player/rewards/Reward';
import { Plot } from '../../scenes/stage/Plot';
import { pass } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Player } from '../testing/Player';
import { FinishEpisodeWindow } from './FinishEpisodeWindow';
import { HoseLevel } from './HoseLevel';
import type { HoseLocation } from './HoseLocation';
import { PagingScroll } from './PagingScroll';

vi.mock('./FinishEpisodeWindow', () => ({ FinishEpisodeWindow: vi.fn() }));

let player: Player;
let map: HoseLocation;
beforeEach(() => {
  player = new Player();
  map = vandrel.meta.getSelectedLocation<HoseLocation>()!;
});

const [PASSED, CURRENT, AHEAD] = [0, 1, 2];
const states: [name: string, stage: number, progress: number, button: [number, number], state: number][] = [
  ['a new player', 0, 0, [0, 0], CURRENT],
  ['the next level', 0, 0, [0, 1], AHEAD],
  ['the next page', 0, 3, [1, 0], AHEAD],
  ['a won level', 0, 3, [0, 2], PASSED],
  ['a full page before the map moves', 0, 15, [0, 14], PASSED],
  ['the page after a full one', 0, 15, [1, 0], CURRENT],
  ['more won than the page has', 0, 17, [1, 1], AHEAD],
  ['all episodes finished', 2, 0, [1, 14], PASSED],
];
test.each(states)('a level button: %s', (_name, stage, progress, button, state) => {
  Object.assign(map, { stage, progress });
  expect(new HoseLevel(...button).type).toBe(state);
});

test('a full page moves on when the map is free, also after a restart, and the last one leads to the end', () => {
  player.isAt(1, 0);
  map.setProgress(16);
  player.isAt(1, 0);
  pass(2000);
  player.restarts();
  map = vandrel.meta.getSelectedLocation<HoseLocation>()!;
  vi.spyOn(Plot, 'onStartEpisode').mockImplementation((next) => next());
  const { filter, action } = vandrel.Placements.ENTRIES.hoseMoveNext!;
  const seen: unknown[] = [];
  for (let turn = 0; turn < 3; turn++) {
    const isDue = filter!();
    seen.push(isDue);
    if (isDue) action();
    vandrel.focusManager.notifyPopWindow(vandrel.focusManager.getState());
    pass(100);
    seen.push(`${map.stage}.${map.progress}`);
    map.setProgress(15);
  }
  expect(seen).toEqual([true, '1.0', true, '2.0', false, '2.15']);
  expect(vi.mocked(FinishEpisodeWindow).mock.calls).toEqual([[0], [1]]);
  expect([map.isLocationCompleted(), vandrel.focusManager.focus]).toEqual([true, false]);
});

/** A window that shows before the map moves may have a button that plays the next level. */
test('a level that was won before the map left a full page counts on the next one', () => {
  player.isAt(1, 1);
  Object.assign(map, { stage: 0, progress: 16 });
  expect([0, 1].map((level) => new HoseLevel(1, level).type)).toEqual([PASSED, CURRENT]);
  map.moveNextStage();
  vandrel.focusManager.notifyPopWindow(vandrel.focusManager.getState());
  expect(`${map.stage}.${map.progress}`).toBe('1.1');
});

const gifts: [name: string, from: number, given: number, place: string, progress: number][] = [
  ['within the page', 3, 4, '0.7.0', 7],
  ['beyond the page', 13, 4, '1.0.0', 17],
];
test.each(gifts)('levels that are given stay after a restart: %s', (_name, from, given, place, progress) => {
  player.isAt(0, from);
  map.setProgress(from);
  new Reward('locationProgress', given).receiveReward();
  pass(2000);
  player.restarts();
  map = vandrel.meta.getSelectedLocation<HoseLocation>()!;
  expect([player.place, map.stage, map.progress]).toEqual([place, 0, progress]);
});

const scrolls: [name: string, to: number, position: number, pages: number[]][] = [
  ['the next page', 1, 1, [0, 1, 2]],
  ['between two pages', 1.9, 1, [0, 1, 2]],
  ['beyond the last page', 9, 2, [1, 2]],
  ['before the first page', -1, 0, [0, 1]],
];
test.each(scrolls)('the map scrolls to %s', (_name, to, position, pages) => {
  const scroll = new PagingScroll(2);
  const done = vi.fn();
  scroll.on('scroll', (_seconds: number, _target: number, finish: () => void) => finish());
  scroll.gotoNextPage(done, to);
  const kept = scroll.listVisiblePages();
  expect([scroll.getCurrentPosition(), kept.map(({ pageNo }) => pageNo)]).toEqual([position, pages]);
  expect(kept.map(({ offsetFromCenter }) => offsetFromCenter)).toEqual(pages.map((page) => page - position));
  expect(kept.filter((page) => page.isComingSoon()).map(({ pageNo }) => pageNo)).toEqual(
    pages.filter((page) => page === 2),
  );
  expect(done).toHaveBeenCalledOnce();
});
