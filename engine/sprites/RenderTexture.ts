import { RenderTarget } from '../render/RenderTarget';
import { director } from '../scene/Director';
import { Node } from '../scene/Node';
import { Sprite } from './Sprite';

/**
 * A still picture of nodes: `begin`, any number of `draw`, `end`. World coordinates from 0 to the width and height
 * are in it. `sprite` shows it; turn it over with the scale (1, -1), since drawn textures stand on their head.
 */
export class RenderTexture extends Node {
  readonly sprite: Sprite;
  private readonly target: RenderTarget;
  private nodes: Node[] = [];

  constructor(width: number, height: number) {
    super();
    this.setContentSize(width, height);
    this.target = new RenderTarget(Math.ceil(width), Math.ceil(height));
    this.sprite = new Sprite(this.target.texture);
    this.addChild(this.sprite);
    this.sprite.addCleaner(() => this.target.release());
  }

  begin(): void {
    this.nodes = [];
  }
  draw(node: Node): void {
    this.nodes.push(node);
  }
  end(): void {
    const { width, height } = this.target.texture;
    director.renderer?.drawInto(this.target, this.nodes, width, height);
    this.nodes = [];
  }
}
