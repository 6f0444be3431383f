import { afterEach, beforeEach, expect, test } from 'vitest';
import { hooks } from '../hooks';
import { Texture } from '../render/Texture';
import { AnimationState } from './AnimationState';
import type { Attachment } from './attachments';
import { parseSkeleton } from './parseSkeleton';
import type { AtlasRegion } from './SkeletonAtlas';
import type { AnimationRecord, SkeletonFile } from './SkeletonFile';
import { SkeletonPose } from './SkeletonPose';

/**
 * At 100 by 100, a texture coordinate times 100 is a pixel position, which the picture test
 * further down relies on.
 */
const texture = Texture.empty(100, 100);
const region: AtlasRegion = {
  name: 'box',
  texture,
  page: { width: 100, height: 100 },
  rotate: false,
  x: 10,
  y: 20,
  width: 20,
  height: 10,
  originalWidth: 20,
  originalHeight: 10,
  offsetX: 0,
  offsetY: 0,
};
/**
 * Each name but 'lost' is found and comes back as the region's own name, so an attachment can be
 * told by its path. `changed` replaces single fields, for instance to turn or trim the picture.
 */
const atlas = (changed: Partial<AtlasRegion> = {}) => ({
  findRegion: (name: string) => (name === 'lost' ? null : { ...region, ...changed, name }),
});

const MESH = { type: 'mesh', uvs: [0, 0, 1, 0, 0, 1], triangles: [0, 1, 2] };
/**
 * In the setup pose the hand is at x 10 + 5 = 15, so the 'net' mesh has its points at (15, 0),
 * (25, 0) and (15, 10). The 'other' picture of the sleeve asks for 'lost', so parsing this record
 * reports one error.
 */
const file = (animation: AnimationRecord = {}, other: AnimationRecord = {}): SkeletonFile => ({
  bones: [
    { name: 'root' },
    { name: 'arm', parent: 'root', x: 10 },
    { name: 'hand', parent: 'arm', x: 5, y: 0 },
  ],
  slots: [
    { name: 'sleeve', bone: 'arm', attachment: 'box' },
    { name: 'glove', bone: 'hand', attachment: 'glove', color: 'ff000080' },
    { name: 'flag', bone: 'hand', attachment: 'net' },
  ],
  skins: {
    default: {
      sleeve: { box: {}, other: { path: 'lost' } },
      glove: { glove: { path: 'woollen' } },
      flag: {
        net: { ...MESH, vertices: [0, 0, 10, 0, 0, 10] },
        pulled: { ...MESH, vertices: [1, 1, 0, 0, 1, 2, 0, 0, 0, 0.5, 1, 10, 0, 0.5, 1, 0, 7, 7, 1] },
      },
    },
    rich: {
      glove: { glove: { path: 'golden' } },
      flag: { net: { type: 'linkedmesh', parent: 'net', path: 'silk' } },
    },
  },
  animations: { move: animation, other },
});

let errors: Error[];
const { reportError } = hooks;
beforeEach(() => {
  errors = [];
  hooks.reportError = (error) => errors.push(error as Error);
});
// The real hook goes back first, so that a failing expectation cannot leave the collecting one in
// place. The expected list is built from the errors themselves, so a test without errors passes
// too, while a message that does not mention "lost" fails.
afterEach(() => {
  hooks.reportError = reportError;
  // The one picture that the atlas lacks.
  expect(errors.map(({ message }) => message)).toEqual(errors.map(() => expect.stringContaining('"lost"')));
});

/**
 * Timelines write the local values of bones, so the world transforms have to be computed after
 * `apply`; otherwise corners and positions would still be those of the setup pose.
 */
function poseAt(animation: AnimationRecord, time: number): SkeletonPose {
  const data = parseSkeleton(file(animation), atlas());
  const pose = new SkeletonPose(data);
  data.findAnimation('move')!.apply(pose, time);
  pose.updateWorldTransforms();
  return pose;
}
/**
 * Rounds to two decimals. Adding 0 turns -0 into 0, which `toEqual` would otherwise tell apart.
 */
const round = (values: Iterable<number>) => Array.from(values, (value) => Math.round(value * 100) / 100 + 0);
/**
 * Gives x and y in turn for each vertex, in world space, with the slot's current deform and bones.
 */
const cornersOf = (pose: SkeletonPose, slot: string) => {
  const { attachment } = pose.findSlot(slot)!;
  const out = new Float32Array(attachment!.vertexCount * 2);
  attachment!.computeWorldVertices(pose.findSlot(slot)!, out);
  return round(out);
};

/**
 * Each key is a tuple of time, angle and an optional curve, which shapes the way to the next key;
 * without one the way is even.
 */
const turn = (...keys: [time: number, angle: number, curve?: 'stepped' | number[]][]): AnimationRecord => ({
  bones: { arm: { rotate: keys.map(([time, angle, curve]) => ({ time, angle, curve })) } },
});
// Angles are added to the arm's setup rotation of 0, which also holds before the first key. From
// 170 to -170 the difference of -340 counts as a turn of 20, so half-way gives 170 + 10 = 180 and
// not 0. The last curve overshoots, so the angle passes 100 before it settles.
test.each<[name: string, animation: AnimationRecord, time: number, angle: number]>([
  ['half-way', turn([0, 0], [1, 90]), 0.5, 45],
  ['on a key', turn([0, 0], [1, 90], [2, 10]), 1, 90],
  ['before the first key', turn([1, 90]), 0.5, 0],
  ['after the last key', turn([0, 0], [1, 90]), 7, 90],
  ['stepped', turn([0, 10, 'stepped'], [1, 90]), 0.99, 10],
  ['over the half turn', turn([0, 170], [1, -170]), 0.5, 180],
  ['slow at first', turn([0, 0, [0.42, 0, 1, 1]], [1, 100]), 0.25, 9.35],
  ['beyond its end and back', turn([0, 0, [0.34, 1.56, 0.64, 1]], [1, 100]), 0.6, 109.7],
])('an angle %s', (_name, animation, time, angle) => {
  // With 0 digits `toBeCloseTo` accepts a difference below half a degree.
  expect(poseAt(animation, time).findBone('arm')!.rotation).toBeCloseTo(angle, 0);
});

test('bones carry what hangs on them, and colours, pictures and orders change with time', () => {
  const pose = poseAt(
    {
      bones: {
        arm: { rotate: [{ time: 0, angle: 90 }], scale: [{ time: 0, x: 2, y: 1 }] },
        hand: { translate: [{ time: 0, x: 1, y: 3 }] },
      },
      slots: {
        glove: {
          color: [
            { time: 0, color: 'ff000000' },
            { time: 1, color: 'ffff00ff' },
          ],
        },
        sleeve: { attachment: [{ time: 0.4, name: null }] },
      },
      drawOrder: [{ time: 0, offsets: [{ slot: 'flag', offset: -2 }] }],
    },
    0.5,
  );
  // The hand sits at (5 + 1, 0 + 3) in the arm. The arm's scale makes that (12, 3), its quarter
  // turn (-3, 12), and its place at x 10 moves it to (7, 12).
  const { tx, ty } = pose.findBone('hand')!.world;
  expect(round([tx, ty])).toEqual([10 - 3, (5 + 1) * 2]);
  // Half-way between 'ff000000' and 'ffff00ff' green and alpha have each come to 0.5, while red
  // stays 1 and blue 0.
  expect(round(Object.values(pose.findSlot('glove')!.color))).toEqual([1, 0.5, 0, 0.5]);
  expect(pose.findSlot('sleeve')!.attachment).toBeNull();
  // The flag is last of three in the setup order; an offset of -2 takes it to the back and the
  // others keep their order.
  expect(pose.drawOrder.map(({ data }) => data.name)).toEqual(['flag', 'sleeve', 'glove']);
});

test.each([
  ['normal', [0, 2, -3, 0]],
  ['onlyTranslation', [1, 0, 0, 1]],
  ['noRotationOrReflection', [3, 0, 0, 2]],
  ['noScale', [0, 1, -1, 0]],
] as const)(
  'a bone with the transform "%s" under one that is turned and stretched',
  (transform, expected) => {
    // The root maps x to (0, 2) and y to (-3, 0). Without the root's rotation the leaf gets 3
    // before 2, because the world's x axis runs along the root's y axis, which is scaled by 3.
    const data = parseSkeleton(
      {
        bones: [
          { name: 'root', rotation: 90, scaleX: 2, scaleY: 3 },
          { name: 'leaf', parent: 'root', x: 1, transform },
        ],
      },
      atlas(),
    );
    const { a, b, c, d, tx, ty } = new SkeletonPose(data).findBone('leaf')!.world;
    expect(round([a, b, c, d])).toEqual(expected);
    // The place does not depend on the transform: x 1 goes through the root's whole matrix and
    // lands at (0, 2).
    expect(round([tx, ty])).toEqual([0, 2]);
  },
);

test('a mesh is bent by its timeline, also with the picture of a linked one, and pulled by several bones', () => {
  // The first key has no vertices and stands for the mesh at rest. Offset 2 skips the first point,
  // so (4, 8) belongs to the second.
  const animation: AnimationRecord = {
    deform: { default: { flag: { net: [{ time: 0 }, { time: 1, offset: 2, vertices: [4, 8] }] } } },
  };
  const pose = poseAt(animation, 0.5);
  // Half of (4, 8) moves the second point from (10, 0) to (12, 4), and the hand adds 15.
  expect(cornersOf(pose, 'flag')).toEqual([15, 0, 15 + 12, 4, 15, 10]);
  pose.setSkin(pose.data.findSkin('rich')!);
  // The new skin shows another attachment, so the animation is applied again. The deform reaches
  // the linked mesh because the timeline compares shapes, not attachments.
  pose.data.findAnimation('move')!.apply(pose, 1);
  expect(pose.findSlot('flag')!.attachment!.path).toBe('silk');
  expect(cornersOf(pose, 'flag')).toEqual([15, 0, 15 + 14, 8, 15, 10]);

  // The 'rich' skin has no 'pulled', so it comes from the default one. Its second point is half
  // (0, 0) on the root and half (20, 0) on the arm.
  pose.findSlot('flag')!.setAttachment('pulled');
  // The first point hangs on the arm, the last one on the root, the other on both.
  expect(cornersOf(pose, 'flag')).toEqual([10, 0, (0 + 20) / 2, 0, 7, 7]);
});

test('a skin dresses the slots that it knows and leaves the others', () => {
  const pose = new SkeletonPose(parseSkeleton(file(), atlas()));
  const paths = () => pose.slots.map(({ attachment }) => attachment?.path);
  expect(paths()).toEqual(['box', 'woollen', 'net']);
  pose.setSkin(pose.data.findSkin('rich')!);
  expect(paths()).toEqual(['box', 'golden', 'silk']);
  pose.setSkin(null);
  expect(paths()).toEqual(['box', 'woollen', 'net']);
  // One parse reports the lost picture once. `splice` empties the list, so nothing is left for the
  // check after the test.
  expect(errors.splice(0)).toHaveLength(1);
});

// The picture is centred on the arm at x 10, so 20 by 10 spans x 0 to 20 and y -5 to 5. Trimmed,
// the original 40 by 20 begins at (-10, -10), and the offset (4, 2) puts the kept part at (-6,
// -8). Stored turned, it covers 10 by 20 pixels of the page, and only the texture coordinates
// change.
test.each<[name: string, changed: Partial<AtlasRegion>, corners: number[], uvs: number[]]>([
  ['whole', {}, [0, -5, 0, 5, 20, 5, 20, -5], [10, 30, 10, 20, 30, 20, 30, 30]],
  ['stored turned', { rotate: true }, [0, -5, 0, 5, 20, 5, 20, -5], [20, 40, 10, 40, 10, 20, 20, 20]],
  [
    'trimmed',
    { originalWidth: 40, originalHeight: 20, offsetX: 4, offsetY: 2 },
    [-6, -8, -6, 2, 14, 2, 14, -8],
    [10, 30, 10, 20, 30, 20, 30, 30],
  ],
])('a picture that is %s keeps its place', (_name, changed, corners, uvs) => {
  const pose = new SkeletonPose(parseSkeleton(file(), atlas(changed)));
  expect(cornersOf(pose, 'sleeve')).toEqual(corners);
  const { uvs: found } = pose.findSlot('sleeve')!.attachment as Attachment;
  expect(round(found.map((share) => share * 100))).toEqual(uvs);
});

/**
 * `arm` is the pose's own bone, so it shows new values after each `state.apply`. `heard` records
 * starts and completions in the order in which they come.
 */
function play(animation: AnimationRecord, other: AnimationRecord = {}) {
  const data = parseSkeleton(file(animation, other), atlas());
  const pose = new SkeletonPose(data);
  const state = new AnimationState();
  const heard: string[] = [];
  state.listeners.start = ({ animation: { name } }) => heard.push(`start ${name}`);
  state.listeners.complete = ({ animation: { name } }) => heard.push(`complete ${name}`);
  const [move, second] = data.animations as [(typeof data.animations)[0], (typeof data.animations)[0]];
  return { pose, state, heard, move, other: second, arm: pose.findBone('arm')! };
}

test('a mix blends what both animations change, and lets go of what only the old one did', () => {
  const { state, pose, move, other, arm } = play(
    { bones: { arm: { rotate: [{ angle: 100 }, { time: 1, angle: 100 }], translate: [{ x: 8 }] } } },
    { bones: { arm: { rotate: [{ angle: -60 }, { time: 1, angle: -60 }] } } },
  );
  state.setMix('move', 'other', 0.4);
  state.setAnimation(0, move, true);
  state.update(0.2);
  state.setAnimation(0, other, true);
  state.update(0.1);
  state.apply(pose);
  // A quarter of the mix has passed, 0.1 of 0.4. The angle has gone a quarter of the way from 100
  // to -60, which is 60, and three quarters of the translation of 8 are left.
  expect(round([arm.rotation, arm.x])).toEqual([60, 10 + 6]);
  state.update(0.4);
  state.apply(pose);
  expect(round([arm.rotation, arm.x])).toEqual([-60, 10]);
});

// The second animation is at 150 + 90t, so after a third of the mix the two are more than half a
// turn apart. Taking the shorter way there would swing the arm back; the remembered turn keeps it
// going up to 240, by at most about 16 degrees a step.
test('a mix between turns that drift apart does not jump to the other way round', () => {
  const { state, pose, move, other, arm } = play(turn([0, 0], [1, 0]), turn([0, 150], [1, 240]));
  state.setMix('move', 'other', 1);
  state.setAnimation(0, move, true);
  state.update(0.1);
  state.setAnimation(0, other, false);
  let last = 0;
  for (let i = 0; i < 20; i++) {
    state.update(0.05);
    state.apply(pose);
    expect(arm.rotation - last).toBeGreaterThan(0);
    expect(arm.rotation - last).toBeLessThan(25);
    last = arm.rotation;
  }
  expect(last).toBeCloseTo(240, 3);
});

const second = turn([0, 0], [1, 90]);
// Both cases advance 3.05 seconds through one-second animations. The long frame has to pass both
// changes of the queue within a single `update`.
test.each<[name: string, steps: number[]]>([
  ['in small frames', Array(61).fill(1 / 20)],
  ['in one long frame', [3.05]],
])('each animation of a queue starts and completes once, %s', (_name, steps) => {
  const { state, heard, move, other } = play(second, second);
  state.setMix('move', 'other', 0.3);
  state.setAnimation(0, move, false);
  state.addAnimation(0, other, false);
  state.addAnimation(0, move, true);
  for (const dt of steps) state.update(dt);
  expect(heard.filter((line) => line.startsWith('start'))).toEqual([
    'start move',
    'start other',
    'start move',
  ]);
  // The last entry of the queue loops and may complete rounds as well, so only the first four
  // lines can show that the first play completed.
  expect(heard.slice(0, 4)).toContain('complete move');
  expect(heard.filter((line) => line === 'complete other')).toHaveLength(1);
});

test('an animation that another one cuts off does not complete; a listener may play the next', () => {
  const { state, heard, move, other } = play(second, second);
  state.setMix('move', 'other', 0.5);
  state.setAnimation(0, move, false);
  state.update(0.8);
  state.setAnimation(0, other, false);
  // By now 1.1 seconds have passed since 'move' began, more than its length, yet it is only fading
  // out and must not report completion.
  state.update(0.3);
  expect(heard).toEqual(['start move', 'start other']);
  // This listener replaces the one that writes to `heard`, and it changes the track from inside
  // `update`. The start that follows is still recorded.
  state.listeners.complete = () => state.setAnimation(0, move, true);
  state.update(0.8);
  expect(state.getCurrent(0)!.animation).toBe(move);
  expect(heard).toEqual(['start move', 'start other', 'start move']);
});

test('a loop completes once a round, and a pose that rests costs nothing', () => {
  const { state, heard, move, other } = play(second, second);
  state.setAnimation(0, move, true);
  // Eight steps make 1.6 seconds, which passes the end of the one-second loop once.
  for (let i = 0; i < 8; i++) state.update(0.2);
  expect(heard).toEqual(['start move', 'complete move']);

  state.setAnimation(0, other, false);
  // The second step passes the end and still brings the pose to its last value; the third finds
  // nothing left to change.
  expect([state.update(0.6), state.update(0.6), state.update(0.6)]).toEqual([true, true, false]);
  // Setting the time by hand moves the pose although no time passes, so `update(0)` has to tell
  // that there is something to draw.
  state.getCurrent(0)!.trackTime = 0.5;
  expect(state.update(0)).toBe(true);
});
