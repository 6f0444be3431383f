/*
 * Holds the changeable state of one skeleton on top of data that several nodes may share. Bones
 * keep local values and derive a matrix to the skeleton's space from them; slots keep a colour,
 * the current attachment and the offsets of a bent mesh. After local values change, the world
 * transforms have to be updated before vertices are computed. Vertices go through one buffer
 * shared by all skeletons, so a result must be used up before the next request.
 */
import { identity, type Matrix, multiply, type Rect } from '../scene/geometry';
import type { CanvasPictures } from '../sprites/canvasPictures';
import type { Attachment, MeshAttachment } from './attachments';
import type { BoneData, SkeletonData, Skin, SlotData } from './SkeletonData';
import { copyTint, readTint } from './Tint';

const RADIANS = Math.PI / 180;
/** Room for the vertices of one attachment; grows with the largest mesh. */
let vertices = new Float32Array(1024);

/** A buffer for an attachment's vertices, valid until it is asked for again. */
export function vertexBuffer(attachment: Attachment): Float32Array {
  const length = attachment.vertexCount * 2;
  // Old contents are not carried over. A mesh of 600 vertices needs 1200 floats and gets 2400, so
  // a slightly larger one later fits without a new buffer.
  if (vertices.length < length) vertices = new Float32Array(length * 2);
  return vertices;
}

/**
 * Local values start from the setup pose in the shared data and can then change for this skeleton
 * alone.
 */
export class Bone {
  x = 0;
  y = 0;
  rotation = 0;
  scaleX = 1;
  scaleY = 1;
  shearX = 0;
  shearY = 0;
  /** To the skeleton's space. */
  readonly world: Matrix = identity();

  constructor(
    readonly data: BoneData,
    readonly parent: Bone | null,
  ) {
    this.setToSetupPose();
  }

  setToSetupPose(): void {
    const { data } = this;
    this.x = data.x;
    this.y = data.y;
    this.rotation = data.rotation;
    this.scaleX = data.scaleX;
    this.scaleY = data.scaleY;
    this.shearX = data.shearX;
    this.shearY = data.shearY;
  }

  /** The parent's must be up to date. */
  updateWorldTransform(): void {
    const { parent, world, x, y } = this;
    const { transform } = this.data;
    // A root's local matrix is already its world matrix. The modes other than normal work out only
    // the four axis parts here and get their position further down.
    if (!parent || transform === 'normal' || transform === 'onlyTranslation') {
      this.writeLocal(world, this.rotation);
      if (!parent) return;
      if (transform === 'normal') {
        // The bone's matrix is both an input and the result, so multiply has to cope with that.
        multiply(world, parent.world, world);
        return;
      }
    } else if (transform === 'noRotationOrReflection') this.keepOwnRotation(parent.world);
    else this.keepOwnScale(parent.world, transform === 'noScale');
    // Whatever a mode keeps from the parent's turn or scale, the bone's origin still follows the
    // whole matrix. Under a parent at (100, 0) turned by 90, x = 50 lands at (100, 50).
    const m = parent.world;
    world.tx = m.a * x + m.c * y + m.tx;
    world.ty = m.b * x + m.d * y + m.ty;
  }

  private writeLocal(out: Matrix, rotation: number): void {
    const { scaleX, scaleY } = this;
    const angleX = (rotation + this.shearX) * RADIANS;
    const angleY = (rotation + 90 + this.shearY) * RADIANS;
    // The pair a, b is where the x axis goes, and c, d the y axis. A rotation of 90 with scaleX 2
    // gives (0, 2) and (-1, 0).
    out.a = Math.cos(angleX) * scaleX;
    out.b = Math.sin(angleX) * scaleX;
    out.c = Math.cos(angleY) * scaleY;
    out.d = Math.sin(angleY) * scaleY;
    out.tx = this.x;
    out.ty = this.y;
  }

  /** The parent stretches along its own axes, but does not turn. */
  private keepOwnRotation(m: Readonly<Matrix>): void {
    const { world } = this;
    // The small number replaces a length of zero, which would turn the divisions below into NaN.
    const length = Math.hypot(m.a, m.b) || 1e-6;
    const cosine = m.a / length;
    const sine = m.b / length;
    // Area divided by length is the stretch across the x axis; the absolute value drops a
    // mirroring.
    const height = Math.abs(m.a * m.d - m.b * m.c) / length;
    // The parent's angle is taken off first and comes back with the product below: under an
    // unstretched parent turned by 30, a bone at 10 is written at -20 and ends at 10.
    this.writeLocal(world, this.rotation - Math.atan2(m.b, m.a) / RADIANS);
    // Copied, since the lines below overwrite the parts they still need.
    const { a, b, c, d } = world;
    world.a = cosine * length * a - sine * height * b;
    world.b = sine * length * a + cosine * height * b;
    world.c = cosine * length * c - sine * height * d;
    world.d = sine * length * c + cosine * height * d;
  }

  /** The parent turns the bone, but does not stretch it. */
  private keepOwnScale(m: Readonly<Matrix>, isReflected: boolean): void {
    const { world, scaleX, scaleY } = this;
    const cosine = Math.cos(this.rotation * RADIANS);
    const sine = Math.sin(this.rotation * RADIANS);
    // The bone's x axis is sent through the parent, and then only its direction is used, not its
    // length.
    const x = m.a * cosine + m.c * sine;
    const y = m.b * cosine + m.d * sine;
    const length = Math.hypot(x, y) || 1e-6;
    const directionX = x / length;
    const directionY = y / length;
    // With noScale a mirroring parent still mirrors. For a = -1, d = 1 and an unturned bone, side
    // is -1 and the result is a = -1, d = 1; with noScaleOrReflection d becomes -1, which is a
    // half turn.
    const side = isReflected && m.a * m.d - m.b * m.c < 0 ? -1 : 1;
    const shearX = this.shearX * RADIANS;
    const shearY = (90 + this.shearY) * RADIANS;
    // Each axis is split into a part along the direction found above and a part across it, so
    // shear and the bone's own scale survive.
    const alongX = Math.cos(shearX) * scaleX;
    const acrossX = Math.sin(shearX) * scaleX * side;
    const alongY = Math.cos(shearY) * scaleY;
    const acrossY = Math.sin(shearY) * scaleY * side;
    world.a = directionX * alongX - directionY * acrossX;
    world.b = directionY * alongX + directionX * acrossX;
    world.c = directionX * alongY - directionY * acrossY;
    world.d = directionY * alongY + directionX * acrossY;
  }
}

/**
 * Keeps the attachment's name apart from the attachment, so that the same name can be looked up
 * again in another skin.
 */
export class Slot {
  readonly color = readTint();
  /** What it shows now, under which key. */
  attachmentName: string | null = null;
  attachment: Attachment | null = null;
  /** Without a GPU: its picture in its colour. */
  pictures: CanvasPictures | null = null;
  /**
   * Outlives a change of mesh; the field below tells which mesh the offsets belong to.
   */
  private deform: Float32Array | null = null;
  private deformed: MeshAttachment | null = null;

  constructor(
    readonly data: SlotData,
    readonly bone: Bone,
    readonly pose: SkeletonPose,
  ) {}

  setToSetupPose(): void {
    // Copied into the slot's own tint, because the data is shared and must not change with one
    // node.
    copyTint(this.data.color, this.color);
    this.deformed = null;
    this.setAttachment(this.data.attachment);
  }

  setAttachment(name: string | null): void {
    if (name === this.attachmentName) return;
    this.attachmentName = name;
    this.findAttachment();
  }
  /** After a change of the skin. */
  findAttachment(): void {
    const { attachmentName: name } = this;
    this.attachment = name === null ? null : this.pose.getAttachment(this.data.index, name);
  }

  /** The offsets of the mesh's points, if a timeline has bent it. */
  deformOf(mesh: MeshAttachment): Float32Array | null {
    // Offsets written for one mesh say nothing about another, so a slot that has switched gets
    // null.
    return this.deformed === mesh ? this.deform : null;
  }
  /** The same, to write into. */
  startDeform(mesh: MeshAttachment): Float32Array {
    const { deformLength } = mesh;
    if (!this.deform || this.deform.length < deformLength) this.deform = new Float32Array(deformLength);
    // Clears what another mesh or an earlier pose left behind. For the same mesh the present
    // offsets stay for the caller to build on.
    if (this.deformed !== mesh) this.deform.fill(0);
    this.deformed = mesh;
    return this.deform;
  }
}

/** One skeleton as it stands now: bones, and what each slot shows. */
export class SkeletonPose {
  readonly bones: Bone[] = [];
  readonly slots: Slot[] = [];
  /** The slots from the back to the front. */
  readonly drawOrder: Slot[] = [];
  skin: Skin | null = null;

  constructor(readonly data: SkeletonData) {
    // Parents must come before their children in the data: the parent is looked up among the bones
    // made so far.
    for (const bone of data.bones) {
      this.bones.push(new Bone(bone, bone.parent ? this.bones[bone.parent.index]! : null));
    }
    for (const slot of data.slots) this.slots.push(new Slot(slot, this.bones[slot.bone.index]!, this));
    // Needs all slots in place, and the transforms need the local values set here.
    this.setToSetupPose();
    this.updateWorldTransforms();
  }

  setToSetupPose(): void {
    const { bones, slots, drawOrder } = this;
    for (let i = 0; i < bones.length; i++) bones[i]!.setToSetupPose();
    for (let i = 0; i < slots.length; i++) {
      slots[i]!.setToSetupPose();
      // Undoes any reordering in place, so holders of the array see it too.
      drawOrder[i] = slots[i]!;
    }
  }

  /** What the skin lacks is taken from the default one. */
  setSkin(skin: Skin | null): void {
    if (skin === this.skin) return;
    this.skin = skin;
    for (const slot of this.slots) slot.findAttachment();
  }

  getAttachment(slotIndex: number, name: string): Attachment | null {
    // With no skin set, only the default one is asked; a key that both lack gives null.
    const own = this.skin?.attachments[slotIndex]?.get(name);
    return own ?? this.data.defaultSkin?.attachments[slotIndex]?.get(name) ?? null;
  }

  updateWorldTransforms(): void {
    // Relies on the same order, parents first, as each bone reads its parent's finished matrix.
    for (let i = 0; i < this.bones.length; i++) this.bones[i]!.updateWorldTransform();
  }

  findBone(name: string): Bone | null {
    return this.bones.find(({ data }) => data.name === name) ?? null;
  }
  findSlot(name: string): Slot | null {
    return this.slots.find(({ data }) => data.name === name) ?? null;
  }

  /** The box around all that is shown, in the skeleton's space. */
  getBounds(): Rect {
    // Inverted limits, so the first point replaces all four. Corners at (-20, -10) and (20, 10)
    // give x -20, y -10, width 40 and height 20.
    let [left, bottom, right, top] = [Infinity, Infinity, -Infinity, -Infinity];
    for (const slot of this.slots) {
      if (!slot.attachment) continue;
      const points = vertexBuffer(slot.attachment);
      slot.attachment.computeWorldVertices(slot, points);
      for (let i = 0; i < slot.attachment.vertexCount * 2; i += 2) {
        left = Math.min(left, points[i]!);
        right = Math.max(right, points[i]!);
        bottom = Math.min(bottom, points[i + 1]!);
        top = Math.max(top, points[i + 1]!);
      }
    }
    // Still inverted if no slot shows anything; an empty box then takes the place of infinite
    // numbers.
    if (left > right) return { x: 0, y: 0, width: 0, height: 0 };
    return { x: left, y: bottom, width: right - left, height: top - bottom };
  }
}
