import { Node, type Size, Sprite, textureCache } from '#engine';
import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { Next } from '../../core/ActionPlayer';
import { ComponentMap } from '../../media/ComponentMap';
import { Spine } from '../../media/Spine';
import { ScriptComponent } from '../../scenes/components/ScriptComponent';
import type { SceneNode } from '../../scenes/components/sceneNode';
import { Dialogue, type DialogueStage } from '../../scenes/Dialogue';
import { instantiate } from '../../scenes/prefabs/build';
import { PrefabBuilder } from '../../scenes/prefabs/PrefabBuilder';
import { registerComponent } from '../../scenes/prefabs/registry';
import { SceneComponent } from '../../scenes/stage/SceneComponent';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import { DialogueView } from '../persons/DialogueView';
import { ComicsPlayer, type ComicsStage } from './ComicsPlayer';

/** A short story: one skeleton over the whole screen, and a dialogue that moves it on. */
export interface Comics {
  json: VirtualJson;
  stages: readonly ComicsStage[];
  dialogue: readonly DialogueStage[];
  bundles?: readonly string[];
}

/** By occasion: "begin", "finishEpisode", or that with a page's number. This game tells none. */
export const COMICSES = defineStyles<Record<string, Comics | undefined>>('comicses', {});

const AUTO_SCROLL_SECONDS = 3;

function cover(node: Node, { width, height }: Size): void {
  node.setScale(Math.max(width / node.width, height / node.height));
}

export class ComicsSceneComponent extends ScriptComponent<{ args: unknown }, SceneNode> {
  declare data: Comics;
  declare bg?: Sprite;
  declare animationNode: Node;
  declare animation: Spine;
  declare player: ComicsPlayer;
  declare dialogue: Dialogue;

  override onCreate(): void {
    [this.data] = PrefabBuilder.resolveProperty<[Comics]>(this.options.args, this.context);
  }

  override onAttach(): void {
    ComponentMap.get(this.node as Node, SceneComponent)!.setBundles(this.listBundles());
  }

  listBundles(): string[] {
    return ['dialogues', ...(this.data.bundles ?? []), ...(this.hasBg() ? [BACKGROUND_BUNDLE] : [])];
  }

  hasBg(): boolean {
    return Boolean(findBackground());
  }

  buildBg(): Node {
    this.bg = new Sprite(textureCache.addImage(findBackground()!.getUrl() as string));
    return this.bg;
  }

  /** It stands still on its first frame until the first line. */
  buildAnimationNode(): Node {
    const { showAnimation, idleAnimation } = this.data.stages[0]!;
    this.animation = new Spine(this.data.json);
    this.animation.setAnchorPoint(0.5, 0.5);
    this.animation.setAnimation(0, (showAnimation ?? idleAnimation)!, false);
    this.animation.setTimeScale(0);
    this.animationNode = new Node();
    this.animationNode.setAnchorPoint(0.5, 0.5);
    this.animationNode.addChild(this.animation);
    return this.animationNode;
  }

  override onReady(): void {
    this.player = new ComicsPlayer(this.data.stages, this.animation);
    this.onResize();
  }

  override onPlayIntro(done: Next): boolean {
    this.dialogue = new Dialogue(this.data.dialogue, { autoClose: true, autoScroll: AUTO_SCROLL_SECONDS });
    this.dialogue.on('changedStage', () => this.player.onChangeStage());
    this.dialogue.once('afterClose', done);
    new DialogueView(this.dialogue, { withShadow: false });
    return true;
  }

  override onResize(): void {
    const { animationNode, animation, bg } = this;
    if (!animationNode) return;
    const scene = vandrel.resolution.getSceneSize();
    const screen = vandrel.resolution.getBgRect();
    animationNode.setContentSize(scene);
    animation.setPosition(scene.width / 2, scene.height / 2);
    cover(animation, scene);
    for (const node of bg ? [bg, animationNode] : [animationNode]) {
      cover(node, screen);
      node.baseScale = node.scale;
      node.setPosition(screen.x + screen.width / 2, screen.y + screen.height / 2);
    }
  }
}

/** A game that tells stories may bring one background for all of them. */
const BACKGROUND_BUNDLE = 'comicses';
const findBackground = () => bundles[BACKGROUND_BUNDLE]?.urls.bg;

registerComponent('ComicsSceneComponent', ComicsSceneComponent);

export const ComicsScene = {
  getPrefab: (): VirtualJson => bundles.main!.jsons.comicsscene_prefab_json!,

  /** For a step of a focus. The scene stays when the story is told: the caller goes on to the next one. */
  showComics(done: Next, comics: Comics): void {
    const scene = instantiate(ComicsScene.getPrefab(), { args: [comics] }) as unknown as SceneNode;
    vandrel.focusManager.compound(done, [
      (next) => vandrel.scenes.replaceScene(scene, next),
      (next) => scene.sceneComponent!.playIntro(next),
    ]);
  },
};
