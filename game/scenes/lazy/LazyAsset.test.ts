import { beforeEach, expect, test, vi } from 'vitest';
import { director, Node, Scene } from '#engine';
import { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { EventEmitter } from '../../core/EventEmitter';
import { vandrel } from '../../vandrel';
import { LazyAsset } from './LazyAsset';
import { LazyAssets } from './LazyAssets';

let arrive: (() => void)[];
let references: number;
let reports: unknown[];

/** Notes its commands. */
vi.mock('../../media/Spine', async () => ({
  Spine: class extends (await import('#engine')).Node {
    calls: string[] = [];
    setSkin(name: string): void {
      this.calls.push(`skin ${name}`);
    }
    setAnimation(track: number, name: string): void {
      this.calls.push(`${track} ${name}`);
    }
  },
}));

vi.mock('../../media/StandartAnimations', async () => {
  const { FadeOut } = await import('#engine');
  return { StandartAnimations: { disappear: () => new FadeOut(0.15) } };
});

beforeEach(() => {
  arrive = [];
  references = 0;
  reports = [];
  const meta = { sizes: { hero: { width: 40, height: 60 } } };
  bundles.heroes = new Bundle('heroes', { meta, jsons: { hero: 'hero' } } as never);
  const bundleLoader = {
    isLoaded: () => false,
    loadBundle(_: string, { onSuccess }: { onSuccess?: () => void }) {
      references++;
      if (onSuccess) arrive.push(onSuccess);
    },
    deleteBundle: () => references--,
  };
  const lazyAssets = new LazyAssets();
  Object.assign(vandrel, { config: {}, resolutionScale: 1, gameModes: {}, eventBus: new EventEmitter() });
  Object.assign(vandrel, { bundleLoader, lazyAssets });
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(((raise: () => void) => {
    try {
      raise();
    } catch (error) {
      reports.push((error as Error).message);
    }
  }) as never);
  return () => vi.restoreAllMocks();
});

test('a skeleton takes its commands before it is there, and frees its bundle when it goes', () => {
  vandrel.lazyAssets.setPreferredBundles(['heroes', 'unknown']);
  const parent = new Node();
  const hero = new LazyAsset(bundles.heroes!.jsons.hero!, { keepLazy: true });
  parent.addChild(hero);
  hero.setSkin('red');
  hero.setAnimation(0, 'wave');
  expect([hero.width, hero.isLoaded(), hero.getTimeScale()]).toEqual([40, false, 1]);
  arrive[0]!();
  hero.setAnimation(1, 'blink');
  expect((hero.asset as unknown as { calls: string[] }).calls).toEqual(['skin red', '0 wave', '1 blink']);
  parent.removeAllChildren();
  expect(references).toBe(1);
  vandrel.lazyAssets.unload();
  expect(references).toBe(0);
  expect(vandrel.lazyAssets.isPreferredBundle('heroes')).toBe(false);
});

test('an asset that was removed is not made when its bundle comes', () => {
  vandrel.lazyAssets.setPreferredBundles('heroes');
  const parent = new Node();
  const hero = new LazyAsset(bundles.heroes!.jsons.hero!);
  parent.addChild(hero);
  parent.removeAllChildren();
  arrive[0]!();
  expect([hero.asset, references]).toEqual([undefined, 0]);
});

test('a preview that is on the screen makes room for the asset', () => {
  vandrel.lazyAssets.setPreferredBundles('heroes');
  const wait = () => {
    for (let frame = 0; frame < 10; frame++) director.actionManager.update(0.1);
  };
  const scene = new Scene();
  const preview = new Node();
  const hero = new LazyAsset(bundles.heroes!.jsons.hero!, { preview });
  scene.addChild(hero);
  director.runScene(scene);
  wait();
  expect(preview.isDisplayed()).toBe(true);
  arrive[0]!();
  wait();
  expect([preview.parent === null, hero.asset!.opacity]).toEqual([true, 255]);
});

test('without leave to load, the preview stays', () => {
  const preview = new Node();
  const hero = new LazyAsset(bundles.heroes!.jsons.hero!, { preview });
  expect([preview.parent, references]).toEqual([hero, 0]);
  expect(reports).toEqual(['Image is not allowed to be load heroes[hero] heroes[hero]']);
});
