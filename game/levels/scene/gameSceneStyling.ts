import type { PlaceRule } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { CENTER } from '../../scenes/components/alignments';
import type { SceneStyling } from '../../scenes/components/sceneBackground';
import type { SceneMusic } from '../../scenes/components/sceneNode';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import type { Level } from '../model/Level';

/** A background with the music that goes with it. */
export interface GameStyling extends SceneStyling {
  bundle: string;
  music?: SceneMusic['res'];
}

const UPRIGHT = 'game_background_vertical';
const WIDE = 'game_background_horizontal';

/** What a level looks out on stands above its board. A tablet would cut off its upper half. */
const TOP_CUT = 0.08;

const sound = (key: string) => bundles.game?.urls[key] as SceneMusic['res'];
const music = sound('background_music_game');

export const GAME_SCENE_STYLE = defineStyles('GameScene', {
  STYLING: {
    bonus: { backgroundId: 'background_bonus', bundle: UPRIGHT, music } as GameStyling,
    hard: {
      backgroundId: 'background_hard',
      bundle: UPRIGHT,
      music: sound('background_music_hard'),
    } as GameStyling,
    /** They take turns. */
    regular: listRegular(),
  },
  exclamation: CENTER as PlaceRule,
  /** Above its usual place, where it would stand on the letters of the wheel. */
  tapToSkip: { lift: [440, 465, 515] },
  sound: { delay: 3.2, fadeIn: 1 },
});

/** As many as the bundle has: "background", "background_2" … */
function listRegular(): GameStyling[] {
  const { urls = {} } = bundles[UPRIGHT] ?? bundles[WIDE] ?? {};
  const list: GameStyling[] = [{ bundle: UPRIGHT, music }];
  for (let number = 2; urls[`background_${number}`]; number++) {
    list.push({ ...list[0]!, backgroundId: `background_${number}` });
  }
  return list;
}

export function getBackgroundStyles(level: Level): GameStyling {
  const { bonus, hard, regular } = GAME_SCENE_STYLE.STYLING;
  const ofTurn = regular[Math.abs(level.getHumanReadableNumber()) % regular.length]!;
  const entry = level.isBonus() || level.isBonusRound() ? bonus : level.isHard() ? hard : ofTurn;
  const ofLayout = vandrel.resolution.isVertical()
    ? entry.bundle
    : entry.bundle.replace('_vertical', '_horizontal');
  const ofAll = entry.bundle.replace('_vertical', '_both');
  const bundle = bundles[ofLayout] ?? bundles[ofAll];
  if (!bundle) return entry;
  const hasOwn = entry.backgroundId !== undefined && bundle.urls[entry.backgroundId] !== undefined;
  return {
    ...entry,
    bundle: bundle.name,
    backgroundId: hasOwn ? entry.backgroundId : 'background',
    animation: bundle.jsons.background_spine ?? entry.animation,
    topCut: TOP_CUT,
  };
}
