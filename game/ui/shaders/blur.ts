import {
  type Action,
  CallFunc,
  DelayTime,
  type Node,
  type ProgramState,
  Repeat,
  renderState,
  Sequence,
} from '#engine';
import { clamp } from '../../core/texts';
import { Shaders } from './Shaders';
import { restoreProgram, type Shaded, startProgram } from './shaderEffects';

export const BLUR_ANIMATION = { FADE: 1, CURTAIN: 2 } as const;

export interface BlurAnimation {
  type?: (typeof BLUR_ANIMATION)[keyof typeof BLUR_ANIMATION];
  /** Seconds. */
  time?: number;
  steps?: number;
  reverseCurtain?: boolean;
  callback?: () => void;
}

export interface BlurOptions {
  /** Between two rings of the blur, as a part of the picture. */
  blurLength?: number;
  strength?: number;
  /** How much darker the picture gets: 0 to 1. */
  dim?: number;
  animation?: BlurAnimation;
}

interface Blurred extends Shaded {
  blurShader?: ProgramState;
  /** Action of a blur that is still coming or going. */
  blurAction?: { action: Action; whenDone: () => void };
}

/** Blurs a picture, or clears it when it is blurred. */
export function toggleBlur(target: Node, options: BlurOptions = {}): void {
  const node = target as Blurred;
  const { animation } = options;
  if (renderState.type !== 'webgl') {
    animation?.callback?.();
    return;
  }
  // What still runs is taken as finished, so that the switch starts from its end.
  const running = node.blurAction;
  if (running) {
    node.stopAction(running.action);
    running.whenDone();
  }

  const current = node.blurShader;
  if (current) {
    const clear = () => {
      restoreProgram(node);
      node.normalShader = undefined;
      node.blurShader = undefined;
    };
    if (animation) animate(node, current, options, false, clear);
    else clear();
    return;
  }
  const state = startProgram(node, keyFor(animation), true);
  if (!state) {
    animation?.callback?.();
    return;
  }
  node.blurShader = state;
  if (animation) animate(node, state, options, true, () => {});
  else setUniforms(state, options, 1, 1);
}

function keyFor(animation?: BlurAnimation): string {
  if (animation?.type !== BLUR_ANIMATION.CURTAIN) return Shaders.BLUR_FADE_KEY;
  return animation.reverseCurtain ? Shaders.BLUR_CURTAIN_REVERSE_KEY : Shaders.BLUR_CURTAIN_KEY;
}

/** `strength` and `extent` are shares of the full blur. */
function setUniforms(state: ProgramState, options: BlurOptions, strength: number, extent: number): void {
  state.setUniform('u_blurOffset', options.blurLength || 0.005);
  state.setUniform('u_blurStrength', strength * (options.strength || 1));
  state.setUniform('u_extent', extent);
  state.setUniform('u_dim', clamp(options.dim ?? 0, 0, 1));
}

function animate(
  node: Blurred,
  state: ProgramState,
  options: BlurOptions,
  isComing: boolean,
  end: () => void,
): void {
  const { type, time = 0.2, steps = 20, callback } = options.animation!;
  const whenDone = () => {
    node.blurAction = undefined;
    if (isComing) setUniforms(state, options, 1, 1);
    end();
    callback?.();
  };
  let done = 0;
  const step = () => {
    if (done === steps) {
      whenDone();
      return;
    }
    done++;
    const share = isComing ? done / steps : 1 - done / steps;
    if (type === BLUR_ANIMATION.CURTAIN) setUniforms(state, options, 1, share);
    else setUniforms(state, options, share, 1);
  };
  step();
  const action = new Repeat(new Sequence(new DelayTime(time / steps), new CallFunc(step)), steps);
  node.blurAction = { action, whenDone };
  node.runAction(action);
}
