import { expect, test } from 'vitest';
import { vandrel } from '../../vandrel';
import { SkinManager } from './SkinManager';

test('the first skin that has an answer gives it, then the usual look', () => {
  const { SKINS, LINKS } = SkinManager;
  const features = ['unknown', 'frost', 'sun'];
  Object.assign(vandrel, {
    config: {},
    gameModes: {},
    meta: { selectedLocationId: 0 },
    eventManager: { listCurrentFeatures: () => features },
  });
  SKINS.sun = { slots: { windowBg: 'sunny', sidebarBg: 'beach', skinName: 'sun' }, bundle: 'sun_skin' };
  SKINS.frost = { slots: { windowBg: ({ image }: { image: string }) => (image === 'big' && 'icy') || null } };
  LINKS.sun = { page: 'sun_page' };
  const skins = new SkinManager();
  const look = () => [
    skins.getSlot('windowBg', { image: 'big' }),
    skins.getSlot('windowBg', { image: 'small' }),
    skins.getSlot('sidebarBg'),
    skins.getSlot('jumpCollectEffect'),
    skins.getBundles(),
    skins.getLink('page'),
  ];
  expect(look()).toEqual(['big', 'small', undefined, 'ui.jump.collect', undefined, 'page']);
  skins.update();
  expect(look()).toEqual(['icy', 'sunny', 'beach', 'ui.jump.collect', ['sun_skin'], 'sun_page']);
  delete SKINS.sun;
  delete SKINS.frost;
});
