import type { Node } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { Next } from '../../core/ActionPlayer';
import { throwAsync } from '../../core/errors';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import type { SceneStyling } from '../../scenes/components/sceneBackground';
import type { SceneNode } from '../../scenes/components/sceneNode';
import { registerComponent } from '../../scenes/prefabs/registry';
import type { SceneComponent } from '../../scenes/stage/SceneComponent';
import { vandrel } from '../../vandrel';
import { WordGame } from '../WordGame';
import { FinishEpisodeWindow } from './FinishEpisodeWindow';
import { findLocation, HoseLocation } from './HoseLocation';
import { PagingScroll } from './PagingScroll';
import { PAGING_SCROLL_STYLE, PagingScrollView } from './PagingScrollView';

declare module '../../vandrel' {
  interface Optionals {
    /** For games with a map that is moved by hand. */
    DraggedPagingScrollView?: typeof PagingScrollView;
  }
}

const PAGES_ZORDER = -1;

/** The scene with the map. */
export class HoseSceneComponent extends ScriptComponent<object, SceneNode & Node> {
  sceneComponent!: SceneComponent;
  pagingScroll!: PagingScroll;
  playButton?: Node & { addFinger(): void };

  override onAttach(): void {
    this.sceneComponent = this.node.sceneComponent!;
    this.pagingScroll = new PagingScroll(findLocation().getTotalStages());
    this.pagingScroll.scrollToLevel(0, findStartPosition());
    const styling = this.getBackgroundStyles();
    if (styling) this.sceneComponent.setStyling(styling);
    this.sceneComponent.setBundles(this.listBundles());
    // The icons of prizes over levels are on the last.
    if (!vandrel.LevelRewardView) this.sceneComponent.atlasPages = 2;
  }

  getBackgroundStyles(): SceneStyling | undefined {
    const bundle = findLocation().getBackgroundBundle();
    return bundle === undefined ? undefined : { bundle, backgroundId: 'background' };
  }

  listBundles(): string[] {
    const names = ['level', 'toolbar'];
    for (const page of this.pagingScroll.listVisiblePages()) {
      names.push(page.getResourcesBundleId());
      if (page.isComingSoon()) names.push('episode_coming_soon');
    }
    names.push(findLocation().getBackgroundBundle() ?? '');
    return names.filter((name) => name in bundles);
  }

  override onSceneLoaded(): void {
    if (WordGame.currentGame) throwAsync('Game.currentGame not cleared');
    const Dragged = PAGING_SCROLL_STYLE.draggable && vandrel.DraggedPagingScrollView;
    const View = Dragged || PagingScrollView;
    this.node.addChild(new View(this.pagingScroll), PAGES_ZORDER);
  }

  override onReady(): void {
    this.playButton?.addFinger();
    const location = findLocation();
    if (location.isCompleted() && location.canMoveNext()) FinishEpisodeWindow.bringNear(location.stage);
  }

  override onResize(): void {
    const styling = this.getBackgroundStyles();
    if (styling) this.sceneComponent.changeStyling(styling);
  }

  gotoNextStage(done: Next, position: number): void {
    this.pagingScroll.gotoNextPage(done, position);
  }

  // For the scene's prefab

  hasPlayButton(): boolean {
    return Boolean(vandrel.PlayButtonView);
  }

  buildPlayButton(): Node {
    this.playButton = new vandrel.PlayButtonView();
    return this.playButton;
  }
}

/** A full page is shown until the map moves on, and the page after the last episode once there is no other. */
function findStartPosition(): number {
  const location = findLocation();
  const position = location.stage + location.progress / HoseLocation.LEVELS_PER_LOCATION;
  if (!location.canMoveNext()) return position + 0.4;
  return location.isCompleted() ? position - 1 : position;
}

registerComponent('HoseSceneComponent', HoseSceneComponent);
