import { type Node, Sprite, textureCache } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { createLoop } from '../../media/animations/skeletons';
import { CENTER } from '../../scenes/components/alignments';
import { bringNear } from '../../scenes/windows/bringNear';
import { column } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { createBox } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { levels, vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    /** Only a skin brings it. */
    FINISH_EPISODE_TEXT?: FontStyle;
  }
}

const STYLE = defineStyles('FinishEpisodeWindow', {
  text: { width: 600 },
  margin: [80, 80, 30],
  animation: { width: 548, height: 360 },
  button: { width: 280, height: 110 },
});

const OWN_BUNDLE = 'finish_episode_window';

/** Praise for the last level of a page, before the map moves on. */
export class FinishEpisodeWindow extends VandrelWindow<[episodeNo: number]> {
  static bringNear(episodeNo: number): void {
    bringNear(listBundlesFor(episodeNo));
  }

  override listBundles(episodeNo: number): string[] {
    return listBundlesFor(episodeNo);
  }

  override onWindowLoaded(episodeNo: number): void {
    const { margin, button } = STYLE;
    const { main, [OWN_BUNDLE]: own } = bundles;
    super.onWindowLoaded({
      name: 'finishepisodewindow',
      title: Messages.get('FinishEpisodeWindow.Title'),
      content: column([createText(episodeNo), createPicture(episodeNo)], { margin: forMode(margin) }),
      button: { ...button, text: Messages.get('OK') },
      shareId: 'achievement',
      showSound: own?.urls.finish_episode_effect ?? main?.urls.congratulate_sfx,
    });
  }
}

function listBundlesFor(episodeNo: number): string[] {
  const names = ['victory_window', OWN_BUNDLE, findPictureBundle(episodeNo)];
  return names.filter((name) => name !== undefined && name in bundles) as string[];
}

/** After the last episode the next window tells that no level is left, and this one must not promise any. */
export function findTextKey(episodeNo: number): string {
  const own = `FinishEpisodeWindow.Text${episodeNo}`;
  if (Messages.has(own)) return own;
  const isLast = episodeNo + 1 >= levels.user.getEpisodesAmount();
  return isLast ? 'FinishEpisodeWindow.TextLast' : 'FinishEpisodeWindow.Text';
}

function createText(episodeNo: number): Node {
  const text = Messages.get(findTextKey(episodeNo));
  return createBalancedText(text, FONTS.FINISH_EPISODE_TEXT ?? FONTS.WINDOW_TEXT!, STYLE.text.width);
}

function createPicture(episodeNo: number): Node | undefined {
  const skeleton = bundles[OWN_BUNDLE]?.jsons.episode_completed_json;
  if (skeleton) {
    const box = createBox(STYLE.animation);
    const spine = createLoop(skeleton);
    box.addChild(spine);
    spine.setAlignment(CENTER);
    return box;
  }
  const picture = bundles[findPictureBundle(episodeNo) ?? '']?.urls.episode_finish_image;
  return picture && new Sprite(textureCache.addImage(picture.getUrl() as string));
}

/** Without a skeleton the episodes take turns with the pictures that there are. */
function findPictureBundle(episodeNo: number): string | undefined {
  const found: string[] = [];
  for (const index of [0, 1]) {
    const name = `finish_episode_${index}`;
    const known = [`${name}_${vandrel.settings.language}`, name].find((candidate) => candidate in bundles);
    if (known === undefined) break;
    found.push(known);
  }
  return found[episodeNo % found.length];
}
