import { expect, test } from 'vitest';
import { BundleManifests } from './BundleManifests';
import { bundles } from './catalogue';

test('one entry stands for all episodes of a language, and each is a bundle once it is asked for', () => {
  BundleManifests.add({
    'episode_*_fr': {
      urls: { json: '~levels/fr-1a2b/*.json' },
      jsons: { levels: '0' },
      episodes: { language: 'fr', lengths: '343637', tags: ['--b', '-hb'], special: { ads: '35-h' } },
    },
  });
  expect('episode_2_fr' in bundles).toBe(true);
  expect('episode_3_fr' in bundles).toBe(false);
  expect(Object.keys(bundles)).toEqual([]);

  const last = bundles.episode_2_fr!;
  expect(last.urls.json).toHaveProperty('url', '~levels/fr-1a2b/2.json');
  expect(last.meta.episode).toEqual({
    episodeNo: 2,
    language: 'fr',
    levelsAmount: 3,
    levels: [{}, { tag: 'hard' }, { tag: 'bonus' }],
    minLength: 3,
    maxLength: 7,
  });
  expect(bundles.episode_0_fr!.meta.episode!.levels[1]).toEqual({});
  expect(bundles.episode_2_fr).toBe(last);

  const { urls, meta } = bundles.episode_ads_fr!;
  expect(urls.json).toHaveProperty('url', '~levels/fr-1a2b/ads.json');
  expect(meta).toEqual({
    debug: true,
    episode: {
      episodeNo: 'ads',
      language: 'fr',
      levelsAmount: 2,
      levels: [{}, { tag: 'hard' }],
      minLength: 3,
      maxLength: 5,
    },
  });
});
