/*
 * Emits short-lived particles from a node and draws them either as batched quads or on a 2D
 * canvas. A description is parsed into an emission, which fixes capacity and birth rate, and the
 * particle store is rebuilt to suit it. An update first adds the births that are due, then moves
 * all particles and marks the picture as changed. Drawing turns one stored particle at a time into
 * a matrix in the shared `quad`, which has to be used before the next is placed. Without a usable
 * description nothing is born, and without a loaded frame nothing is drawn.
 */
import { renderState } from '../render/graphics';
import { type BatchRenderer, VERTEX_WORDS } from '../render/RenderCommand';
import type { Texture } from '../render/Texture';
import { changes } from '../scene/changes';
import { type Matrix, type Point, type Rect, transformPoint } from '../scene/geometry';
import { setCanvasBlending, setCanvasTransform } from './canvasPictures';
import { type FrameSource, type SpriteFrame, wholeTexture, writeUv } from './frames';
import { type Emission, Particles, readDescription } from './Particles';
import { TexturedNode } from './TexturedNode';

/** Born particles stay where they are in the world, or in the emitter's parent, or move with the emitter. */
export const PositionType = { FREE: 0, RELATIVE: 1, GROUPED: 2 } as const;

/** Particles for one request of batch room, which always has place for 200 vertices. */
const PARTICLES_A_SLOT = 50;
/**
 * Shared by all systems, so callers may only read it.
 */
const origin: Point = { x: 0, y: 0 };

/** Sparks, dust and glitter: many small copies of one frame that live for a moment. */
export class ParticleSystem extends TexturedNode {
  _texture: Texture | null = null;
  _textureRect: Rect | null = null;
  /** False while the picture is still on its way. */
  _textureLoaded = true;
  private frame: SpriteFrame | null = null;
  private readonly uvs = new Float32Array(8);
  private particles: Particles;
  private emission: Emission | null = null;
  private active = false;
  private elapsed = 0;
  /**
   * Births due but not yet made; the fraction is carried from one update to the next.
   */
  private owed = 0;
  private positionType: number = PositionType.FREE;
  private removesItself = false;

  /** A description as bundles hold it, with its `spriteFrame`; or the number of particles of an empty system. */
  constructor(description: Record<string, unknown> | number = 100) {
    super();
    // For an object this store is empty and soon replaced by initWithDictionary. A plain number
    // sets the capacity but gives no emission, so update does nothing until a description has been
    // read.
    this.particles = new Particles(typeof description === 'number' ? description : 0);
    if (typeof description === 'object') this.initWithDictionary(description);
    this.scheduleUpdate(1);
  }

  initWithDictionary(description: Record<string, unknown>): boolean {
    // An unusable description is refused before any field changes, so a running system goes on as
    // it was.
    const emission = readDescription(description);
    if (!emission) {
      console.warn('Particle system: no usable emitterType or maxParticles');
      return false;
    }
    this.emission = emission;
    // A new store drops the living particles. It must go with the emission, since the motion
    // numbers mean different things in the two modes.
    this.particles = new Particles(emission.capacity);
    this.setPosition(emission.x, emission.y);
    this.setBlendFunc(emission.blendSource, emission.blendDestination);
    this.resetSystem();
    this.setSpriteFrame(description.spriteFrame as FrameSource);
    return true;
  }

  setTexture(texture: Texture | null, rect?: Rect): void {
    if (texture) this.showFrame(wholeTexture(texture, rect));
  }
  setTextureWithRect(texture: Texture, rect: Rect): void {
    this.showFrame(wholeTexture(texture, rect));
  }
  /** Changes the texture but keeps the part of it that is shown. */
  setDisplayFrame(frame: SpriteFrame | null): void {
    if (!frame) return;
    if (frame.offset.x !== 0 || frame.offset.y !== 0) console.warn('Particle frames must have no offset');
    // The rect of the given frame is not used: the one shown so far is laid on the new texture.
    if (frame.texture !== this._texture) this.setTexture(frame.texture, this._textureRect ?? undefined);
  }
  getTexture(): Texture | null {
    return this._texture;
  }

  setPositionType(type: number): void {
    this.positionType = type;
  }
  getTotalParticles(): number {
    return this.particles.capacity;
  }
  getParticleCount(): number {
    return this.particles.count;
  }
  isActive(): boolean {
    return this.active;
  }
  /** No new particles; those there are live on. */
  stopSystem(): void {
    this.active = false;
    this.elapsed = this.emission?.duration ?? 0;
    this.owed = 0;
  }
  resetSystem(): void {
    this.active = true;
    this.elapsed = 0;
    this.owed = 0;
    // Setting the count is enough, because `add` writes a particle's numbers anew.
    this.particles.count = 0;
  }
  setAutoRemoveOnFinish(on: boolean): void {
    this.removesItself = on;
  }

  override update(dt: number): void {
    const { emission, particles } = this;
    if (!emission) return;
    if (this.active) {
      // With 50 births a second and a dt of 0.016, 0.8 is owed after one update and 1.6 after two:
      // one particle is born and 0.6 stays. The cap keeps a long pause from running the loop below
      // more often than the store has places.
      this.owed = Math.min(this.owed + dt * emission.rate, emission.capacity);
      const place = this.birthPlace();
      // A full store ignores `add`, yet the birth is still counted off, so it is dropped and not
      // made up for later.
      for (; this.owed >= 1; this.owed--) particles.add(emission, place.x, place.y);
      this.elapsed += dt;
      if (emission.duration >= 0 && this.elapsed > emission.duration) this.stopSystem();
    }
    // Tested before moving, so the update in which the last particle dies still marks the picture
    // as changed, and the node leaves its parent one update later.
    if (particles.count === 0) {
      if (!this.active && this.removesItself) this.removeFromParent();
      return;
    }
    particles.move(emission, dt);
    changes.picture = true;
  }

  uploadData(
    renderer: BatchRenderer,
    floats: Float32Array,
    words: Uint32Array,
    textureIndices: Float32Array,
  ): number {
    const { frame, particles, uvs } = this;
    if (!frame?.texture.loaded || this.displayedOpacity === 0) return 0;
    for (let first = 0; first < particles.count; first += PARTICLES_A_SLOT) {
      // Asked for again every 50 particles, as 50 times 4 vertices fill the room that one request
      // grants. 120 particles take three requests, of 50, 50 and 20.
      const slot = renderer.batchTexture(this, frame.texture, this.drawnBlend, this.programState);
      const { texId, vertexOffset } = slot;
      const last = Math.min(first + PARTICLES_A_SLOT, particles.count);
      let vertex = vertexOffset;
      for (let i = first; i < last; i++) {
        this.place(i);
        const color = particles.pack(i, this.displayedOpacity / 255, this._opacityModifyRGB);
        for (let corner = 0; corner < 4; corner++) {
          // Corners run top left, bottom left, top right, bottom right, the same order in which
          // showFrame fills `uvs`.
          const x = corner < 2 ? -0.5 : 0.5;
          const y = corner & 1 ? -0.5 : 0.5;
          const at = vertex * VERTEX_WORDS;
          floats[at] = quad.a * x + quad.c * y + quad.tx;
          floats[at + 1] = quad.b * x + quad.d * y + quad.ty;
          floats[at + 2] = this.vertexZ;
          words[at + 3] = color;
          floats[at + 4] = uvs[corner * 2]!;
          floats[at + 5] = uvs[corner * 2 + 1]!;
          textureIndices[vertex++] = texId;
        }
      }
      // Reported group by group, so that the next request starts behind these vertices; this is
      // why the method itself returns 0.
      renderer._increaseBatchingSize(vertex - vertexOffset);
    }
    return 0;
  }

  rendering(context: CanvasRenderingContext2D, scaleX: number, scaleY: number): void {
    const { frame, particles } = this;
    if (!frame?.texture.loaded || !frame.texture.image || this.displayedOpacity === 0) return;
    const { x, y, width, height } = frame.rect;
    const image = frame.texture.image as CanvasImageSource;
    for (let i = 0; i < particles.count; i++) {
      this.place(i);
      setCanvasTransform(context, quad, scaleX, scaleY);
      // Only the alpha of the particle's colour counts here; red, green and blue have no effect on
      // the canvas.
      setCanvasBlending(context, this.drawnBlend, this.displayedOpacity * particles.alpha(i));
      context.drawImage(image, x, y, width, height, -0.5, -0.5, 1, 1);
    }
    renderState.drawCalls += particles.count;
  }

  protected showFrame(frame: SpriteFrame): void {
    const { texture } = frame;
    this._textureLoaded = texture.loaded;
    // Until the texture has loaded, the former frame stays in use. A rect without width stands for
    // the whole texture, whose size is known only after loading.
    if (!texture.loaded) {
      texture.onLoad(() => this.showFrame(frame.rect.width ? frame : wholeTexture(texture)));
      return;
    }
    if (texture !== this._texture) {
      this._texture = texture;
      this._textureRect = frame.rect;
      this.updateBlendFunc(texture);
      changes.order = true;
    }
    this.frame = frame;
    const { width, height } = frame.rect;
    for (let corner = 0; corner < 4; corner++) {
      writeUv(this.uvs, corner * 2, frame, corner < 2 ? 0 : width, corner & 1 ? height : 0);
    }
  }

  /** Where the emitter is now, in the space in which its particles stay behind. */
  private birthPlace(): Point {
    // Grouped particles store no birthplace of their own, since `place` puts the emitter's present
    // position there.
    if (this.positionType === PositionType.GROUPED) return origin;
    if (this.positionType === PositionType.RELATIVE) return this.getPosition();
    return this.convertToWorldSpace();
  }

  /** Puts into `quad` what takes a square of side 1 around 0 to the particle in the world. */
  private place(i: number): void {
    const { a, b, c, d, tx, ty } = this.worldTransform;
    const { parent, particles } = this;
    const { x, y, size, rotation, birthX, birthY } = particles.read(i);
    birth.x = birthX;
    birth.y = birthY;
    // Grouped particles follow the emitter's translation, relative ones that of the parent at this
    // moment, and free ones keep the stored world point.
    if (this.positionType === PositionType.GROUPED) {
      birth.x = tx;
      birth.y = ty;
    } else if (this.positionType === PositionType.RELATIVE && parent) {
      transformPoint(parent.worldTransform, birth, birth);
    }
    // Rotation is clockwise with y upwards. Under an identity transform, size 10 and a quarter
    // turn give a = 0, b = -10, c = 10, d = 0: the right side of the square points down.
    const cosine = Math.cos(rotation) * size;
    const sine = Math.sin(rotation) * size;
    quad.a = a * cosine - c * sine;
    quad.b = b * cosine - d * sine;
    quad.c = a * sine + c * cosine;
    quad.d = b * sine + d * cosine;
    // The offset from the birthplace goes through the emitter's present rotation and scale, even
    // for free particles, so turning the emitter also turns those already in flight.
    quad.tx = a * x + c * y + birth.x;
    quad.ty = b * x + d * y + birth.y;
  }
}

/**
 * Scratch values overwritten for each particle, which saves an allocation per particle and frame.
 */
const birth: Point = { x: 0, y: 0 };
const quad: Matrix = { a: 1, b: 0, c: 0, d: 1, tx: 0, ty: 0 };
