/*
 * Animates a bust in a round window with two looping states, idle and talking. Both share
 * breathing and blinking; talking adds a moving lower beak.
 */
import { type Motion, type Slot, skeleton } from '../../../../tools/packer/skeleton';
import { BUST, bustPlace } from '../../../kit/bust';
import { pictureKey } from '../../../kit/hero';
import { popUps } from '../../../kit/popUp';

/**
 * Lists the resting look and, if given, a second one, each with its own place, since the pictures
 * may differ in size.
 */
const part = (bone: string, other?: string): Slot => ({
  bone: 'figure',
  picture: pictureKey(bone),
  others: ['', ...(other ? [other] : [])].map((look) => ({
    picture: pictureKey(bone, look),
    at: bustPlace(bone, look),
    scale: BUST.scale,
  })),
});

/**
 * Shuts the eye for 0.12 seconds, once in the 4.8 seconds of a breath cycle.
 */
const blink = (bone: string): Motion => ({
  show: [
    [0, pictureKey(bone)],
    [3.6, pictureKey(bone, 'shut')],
    [3.72, pictureKey(bone)],
  ],
});

const breath: Motion = {
  scale: [
    [0, 1],
    [1.2, [1, 1.012]],
    [2.4, 1],
    [3.6, [1, 1.012]],
    [4.8, 1],
  ],
};

const rest = { figure: breath, eye_left: blink('eye_left'), eye_right: blink('eye_right') };

/** A sentence, then a pause in which one can read. */
const speech: [number, string][] = Array.from({ length: 13 }, (_, index) => [
  Math.round(index * 14) / 100,
  pictureKey('beak_lower', index % 2 ? '' : 'open'),
]);
// The last of the thirteen keys, at 1.68, opens the beak; this one closes it for the rest of the
// cycle.
speech.push([1.82, pictureKey('beak_lower')]);

/** Penna's head in the round window of a speech box. */
export default skeleton<string, string, string>({
  width: 264,
  height: 264,
  bones: { figure: {} },
  slots: {
    figure: { bone: 'figure', picture: 'bust_png', at: [0, -BUST.middle] },
    beak_lower: part('beak_lower', 'open'),
    beak: part('beak'),
    eye_left: part('eye_left', 'shut'),
    eye_right: part('eye_right', 'shut'),
  },
  animations: {
    idle: rest,
    talk_minimal: { ...rest, beak_lower: { show: speech } },
    ...popUps('figure', 0.08),
  },
});
