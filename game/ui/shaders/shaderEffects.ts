import { type Node, ProgramState, type RenderCommand, renderState, requestDraw } from '#engine';
import { Shaders } from './Shaders';

/** A node that draws, with what the effects remember on it. */
export interface Shaded extends Node, Pick<RenderCommand, 'programState'> {
  /** In a view around a skeleton: that one is drawn. */
  spine?: Node;
  /** The program before the first effect; null is the usual one. */
  normalShader?: ProgramState | null;
  _superUpdate?: (dtSeconds: number) => void;
}

const HALF_GRAY = 150;

function setProgram(node: Shaded, state: ProgramState | null): void {
  node.programState = state;
  requestDraw();
}

/** Nodes with uniforms of their own can't be drawn together; those without can. */
export function startProgram(node: Shaded, key: string, hasOwnUniforms = false): ProgramState | undefined {
  const program = Shaders.getProgram(key);
  if (!program) return undefined;
  if (node.normalShader === undefined) node.normalShader = node.programState ?? null;
  const state = hasOwnUniforms ? new ProgramState(program) : program.sharedState;
  setProgram(node, state);
  return state;
}

export function restoreProgram(node: Shaded): void {
  if (node.normalShader !== undefined) setProgram(node, node.normalShader);
}

function drawnNode(node: Node): Shaded {
  return ((node as Shaded).spine ?? node) as Shaded;
}

export function convertToGrayScale(target: Node, restore?: boolean): void {
  if (renderState.type !== 'webgl') return;
  const node = drawnNode(target);
  if (!restore) {
    if (!startProgram(node, Shaders.GRAYSCALE_SPRITE_KEY)) node.setOpacity(HALF_GRAY);
  } else if (node.normalShader === undefined) node.setOpacity(255);
  else restoreProgram(node);
}

export function outlineSprite(target: Node, restore?: boolean): void {
  if (renderState.type !== 'webgl') return;
  const node = drawnNode(target);
  if (restore) restoreProgram(node);
  else startProgram(node, Shaders.OUTLINE_KEY);
}

/** A dark, see-through shape of the node. */
export function convertToGrayShape(node: Node, restore?: boolean): void {
  node.setColor(restore ? { r: 255, g: 255, b: 255 } : { r: 0, g: 0, b: 0 });
  node.setOpacity(restore ? 255 : 100);
}

/** Switches a program on whose uniforms change with each frame, or off when one is on. */
export function _setShaderUpdate(
  target: Node,
  key: string,
  perFrame: (dtSeconds: number, state: ProgramState) => void,
): void {
  const node = target as Shaded;
  if (node._superUpdate) {
    node.update = node._superUpdate;
    node._superUpdate = undefined;
    restoreProgram(node);
    return;
  }
  const state = startProgram(node, key, true);
  if (!state) return;
  node._superUpdate = node.update;
  node.scheduleUpdate();
  node.update = (dtSeconds) => perFrame(dtSeconds, state);
}

export interface FlickerOptions {
  flickSpeed?: number;
  /** Seconds before the first flash. */
  flickPause?: number;
  /** Red, green and blue from 0 to 1. */
  color?: readonly number[];
}

const FLICKER_COLOR = [0.35, 0.35, 0.35];

export function toggleFlickering(target: Node, options: FlickerOptions = {}): void {
  if (renderState.type !== 'webgl') return;
  const node = target as Shaded;
  const { flickSpeed, flickPause = 0, color } = options;
  const speed = flickSpeed || 2;
  const flickColor = color && color.length >= 3 ? color.slice(0, 3) : FLICKER_COLOR;
  let time = 0;
  _setShaderUpdate(node, Shaders.FLICKER_SHADER_KEY, (dtSeconds, state) => {
    node._superUpdate?.call(node, dtSeconds);
    time += dtSeconds;
    state.setUniform('sineTime', Math.abs(Math.sin(Math.max(time - flickPause, 0) * speed * Math.PI)));
    state.setUniform('flickColor', flickColor);
  });
}
