import type { Node, Scene, Sequence } from '#engine';
import type { SoundFrame } from '../../bundles/SoundFrame';
import type { VirtualUrl } from '../../bundles/VirtualUrl';
import type { CenterHintView } from '../../hud/persons/CenterHintView';
import type { FilmEffect } from '../stage/FilmEffect';
import type { SceneComponent } from '../stage/SceneComponent';
import type { SceneStyling } from './sceneBackground';
import type { BundleHolder } from './sceneBundles';

export interface SceneMusic {
  /** Nothing: the music of the scene before ends. */
  res?: VirtualUrl | SoundFrame;
  /** Seconds. */
  delay?: number;
  fadeIn?: number;
}

export interface SceneOptions {
  /** For the environment; or the name of one of its constants, such as "SCENE_MAIN". */
  sceneName?: string;
  bundles?: readonly string[];
  styling?: SceneStyling;
  audioStyles?: SceneMusic;
  /** False: the bundles go as soon as the next scene is there. */
  retainBundles?: boolean;
  /** From which pictures may be loaded while the scene is shown. */
  lazyBundles?: readonly string[];
  noMenuBar?: boolean;
  /** For the scene that probably comes next. */
  preloadBundles?: readonly string[];
}

/** What a scene node carries for others. */
export interface SceneNode extends Scene, BundleHolder {
  bundles?: readonly string[];
  sceneComponent?: SceneComponent;
  avoidNodes?: Record<number, Node>;
  dynamicNodes?: Record<number, Node>;
  /** Spans the whole screen behind the scene. */
  screen?: Node;
  /** Carries what flies across the scene. */
  movingNode?: Node;
  centerHintView?: CenterHintView;
  background?: Node & { originalPosition?: SceneStyling['position'] };
  filmEffect?: FilmEffect;
  debugId?: string;
  treasureBag?: Node;
  startMusicAction?: Sequence;
  updateDynamicNodesThrottled?: (flag?: boolean) => void;
  /** Its bundles are still on their way. */
  notLoaded?: boolean;
  /** Its opening animation has been played, or is being played. */
  introShown?: boolean;
  /** Set while scenes are being switched. */
  isAboutToShow?: boolean;
  isAboutToRemove?: boolean;
  onCloseAction?(): unknown;
  /** The last window has closed. */
  onShow?(): void;
}
