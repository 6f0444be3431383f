import { type Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { PrizeBarComponent } from '../../levels/rewards/PrizeBarComponent';
import { RewardWindow } from '../../levels/rewards/RewardWindow';
import { RewardsConfig } from '../../player/rewards/RewardsConfig';
import { CENTER } from '../../scenes/components/alignments';
import { bringNear } from '../../scenes/windows/bringNear';
import { column, row } from '../../scenes/windows/parts';
import { VandrelWindow } from '../../scenes/windows/VandrelWindow';
import { createBox } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { levels, vandrel } from '../../vandrel';
import { CookieJar } from './CookieJar';
import type { Extra } from './Extra';
import { WordsListComponent } from './WordsListComponent';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    EXTRA_WINDOW_TEXT: FontStyle;
  }
}

const STYLE = defineStyles('ExtraWindow', {
  margin: 20,
  list: { width: 300, height: 306 },
  infoTextWidth: [600, 800, 600],
  infoTextMargin: 20,
  noWordsText: { width: 450, height: 200, side: 30 },
  progressBar: { margin: 60 },
  window: { padding: { left: 30, top: 60, right: 30, bottom: 80 } },
});

const MINIMAL_WORDS = 8;

addEntries(FONTS, { EXTRA_WINDOW_TEXT: { ...FONTS.WINDOW_TEXT!, fnt: true } });

/** The extra words of the level, and how full the jar is. A full one pays, however the window is closed. */
export class ExtraWindow extends VandrelWindow<[extra: Extra]> {
  private foundList: readonly string[] = [];
  private isWide = false;

  override listBundles(): string[] {
    return ['extra_window'];
  }

  override onWindowLoaded({ foundList }: Extra): void {
    this.foundList = foundList;
    if (levels.cookieJar.isFull()) bringNear(['reward_window'], this);
    super.onWindowLoaded({
      name: 'extrawindow',
      title: Messages.get('ExtraWindow.title'),
      content: this.createContent(),
      styles: STYLE.window,
    });
  }

  override onResize(): void {
    super.onResize();
    const isTurned = this.isWide !== vandrel.resolution.isHorizontal();
    if (isTurned && !this.closed) this.rebuildWindow(this.createContent());
  }

  /** One column would be too high to be read on a wide screen: there the words stand beside the jar. */
  private createContent(): Node {
    const { foundList } = this;
    const { margin } = STYLE;
    const banner = createBanner(levels.cookieJar.getCounterValue() / CookieJar.calcCookiesToReward());
    const words = foundList.length ? createList(foundList) : createEmptyList();
    this.isWide = vandrel.resolution.isHorizontal();
    if (!this.isWide) return column([banner, words, this.createJarBlock()], { margin });
    return row([column([banner, this.createJarBlock()], { margin }), words], { margin });
  }

  private createJarBlock(): Node {
    const cookiesToReward = CookieJar.calcCookiesToReward();
    // The prize takes a moment to vanish, in which the window may be closed in another way.
    const onCollect = () => this.closed || this.close();
    const bar = new PrizeBarComponent({ reward: RewardsConfig.CookieJar, onCollect });
    bar.updateProgress(levels.cookieJar.getCounterValue(), cookiesToReward);
    const info = createText(Messages.get('ExtraWindow.info', { cookiesToReward }), FONTS.WINDOW_SMALL_TEXT!);
    return column([bar, info], { margin: STYLE.progressBar.margin });
  }

  override onClose(): void {
    const rewards = levels.cookieJar.reset();
    if (!rewards) return;
    vandrel.focusManager.showWindow({ focus: 'RewardWindow', stack: true }, () => new RewardWindow(rewards));
  }
}

/** A jar that is as full as the player's. */
function createBanner(share: number): Sprite {
  const { frames } = bundles.extra_window!;
  if (share <= 0) return new Sprite(frames.extra_words_banner_empty_png);
  const filling = [
    frames.extra_words_banner_few_png,
    frames.extra_words_banner_half_png,
    frames.extra_words_banner_most_png,
  ];
  return new Sprite(filling[Math.floor(share * filling.length)] ?? frames.extra_words_banner_png);
}

function createText(text: string, font: FontStyle, width = forMode(STYLE.infoTextWidth)): LabelTTF {
  return createBalancedText(text, font, width);
}

/** The longest first. */
function createList(found: readonly string[]): Node {
  const words = [...found].sort((a, b) => b.length - a.length);
  const list = new WordsListComponent({ ...STYLE.list, words, minimalWordsAmount: MINIMAL_WORDS });
  const text = createText(Messages.get('ExtraWindow.foundWord'), FONTS.EXTRA_WINDOW_TEXT!);
  return column([text, list], { margin: STYLE.infoTextMargin });
}

function createEmptyList(): Node {
  const { width, height, side } = STYLE.noWordsText;
  // Beside the jar the text would touch the frame.
  const box = createBox(width + 2 * side, height);
  const text = createText(Messages.get('ExtraWindow.noWordsText'), FONTS.WINDOW_TEXT!, width);
  text.fitTo(0, height);
  box.addChild(text);
  text.setAlignment(CENTER);
  return box;
}
