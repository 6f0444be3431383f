import { beforeEach, describe, expect, it, vi } from 'vitest';
import { director, type LoadCallback, loader, Texture } from '#engine';
import type { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { type App, collectErrors, pass, START_TIME, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { Avatar } from './Avatar';
import { preloadPhotos } from './photos';

let app: App;
let loads: Map<string, LoadCallback<ImageBitmap>>;

function addPictures(bundle: string, names: string[]): void {
  const rect = { x: 0, y: 0, width: 76, height: 76 };
  const frame = { texture: Texture.empty(76, 76), rect, rotated: false, offset: rect, originalSize: rect };
  const frames = Object.fromEntries(names.map((name) => [name, { getSpriteFrame: () => frame }]));
  bundles[bundle] = { frames, meta: {} } as unknown as Bundle;
}

addPictures('avatar', ['avatar_frame', 'avatar_frame2']);
addPictures('avatars', ['avatar_cat', 'avatar_fox', 'avatar_owl', 'avatar_panda', 'avatar_panda_big']);

beforeEach(() => {
  app = startGame({ level: 20 });
  loads = new Map();
  vi.spyOn(loader, 'loadImageBitmap').mockImplementation((url, _options, done) => void loads.set(url, done));
});

function show(...args: ConstructorParameters<typeof Avatar>): Avatar {
  const avatar = new Avatar(...args);
  director.getRunningScene()!.addChild(avatar);
  return avatar;
}

const arrive = (url: string, width: number) =>
  loads.get(url)!(undefined, { width, height: width } as ImageBitmap);
const frameOf = ({ avatar }: Avatar) => avatar.getSpriteFrame();

describe('an avatar', () => {
  it('is always the same for one player, and only strangers are looked up', () => {
    const strangers = ['a/b', 'a/b', 'c', 'd', 'e'].map((id) => frameOf(show({ id })));
    expect(strangers[1]).toBe(strangers[0]);
    expect(new Set(strangers).size).toBeGreaterThan(1);
    const own = show({ id: connector.platform.getUserID() });
    expect(frameOf(own)).toBe(bundles.avatars!.frames[Avatar.GetAvatarFramesNames()[0]!]);
    pass(1000);
    const asked = app.requests.flatMap(({ path }) => path.split('/info/user/').slice(1));
    expect(asked.map((id) => id.split('?')[0])).toEqual(['a%2Fb', 'a%2Fb', 'c', 'd', 'e']);
  });

  it('takes the big picture of a bundle when asked to', () => {
    const avatar = show('#avatars/avatar_panda.png', { useBigImage: true });
    expect(frameOf(avatar)).toBe(bundles.avatars!.frames.avatar_panda_big);
  });

  const refused: [name: string, address: () => string][] = [
    ['a malformed address', () => 'https://photos.test/100%.png'],
    ['a placeholder', () => 'https://photos.test/camera_200.png'],
    [
      'an expired photo',
      () => `https://${vandrel.config.facebookPhotoHost}/p?a=1&ext=${START_TIME / 1000 - 1}`,
    ],
    ['a name that every object has', () => '#avatars/constructor.png'],
  ];
  it.each(refused)('keeps its default picture for %s', (_, address) => {
    const usual = frameOf(show({ id: 'a' }));
    const errors = collectErrors(() => expect(frameOf(show({ id: 'a', avatar: address() }))).toBe(usual));
    expect([errors, loads.size]).toEqual([[], 0]);
  });

  it.each([
    ['no text', { getSpriteFrame: 1 }],
    ['a picture of another bundle', '#avatar/avatar_frame.png'],
    ['a name that every object has', 'constructor'],
  ])('stays as it is when the server knows a stranger by %s', (_, avatar) => {
    app.servers.faults.add({
      kind: 'lie',
      path: '/quillery-rest/info/user',
      body: JSON.stringify({ avatar }),
    });
    const errors = collectErrors(() => {
      const shown = show({ id: 'odd' });
      const usual = frameOf(shown);
      pass(1000);
      expect(frameOf(shown)).toBe(usual);
    });
    expect(errors).toEqual([]);
  });

  it('does not let a photo that comes late replace a newer one', () => {
    const avatar = show('https://photos.test/old');
    avatar.setImage('https://photos.test/new');
    arrive('https://photos.test/new', 50);
    arrive('https://photos.test/old', 30);
    expect(avatar.avatar.width).toBe(50);
  });

  it('asks for a photo as safely as for the page, and only once', () => {
    show('http://photos.test/twice');
    arrive('https://photos.test/twice', 50);
    loads.clear();
    expect([show('http://photos.test/twice').avatar.width, loads.size]).toEqual([50, 0]);
  });

  it('preloads a list and answers once, after the last', () => {
    const done = vi.fn();
    preloadPhotos([{ avatar: 'https://photos.test/1' }, { id: 'none' }, '%', 'https://photos.test/2'], done);
    arrive('https://photos.test/1', 40);
    expect(done).not.toHaveBeenCalled();
    loads.get('https://photos.test/2')!({ type: 'image', status: 404, errorMessage: '' });
    expect(done).toHaveBeenCalledOnce();
    expect(show('https://photos.test/1').avatar.width).toBe(40);
  });
});
