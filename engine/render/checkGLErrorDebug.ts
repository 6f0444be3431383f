import { hooks } from '../hooks';
import { graphics } from './graphics';

/** Reports a pending graphics error, and a "program" that is none: some drivers hand one out without an error. */
export function checkGLErrorDebug(program: unknown, stage: string): void {
  const { gl } = graphics;
  if (!gl) return;
  let error: number | string = gl.getError();
  const isProgram = typeof WebGLProgram !== 'undefined' && program instanceof WebGLProgram;
  if (error === 0 && stage === 'afterCreateProgramObj' && !isProgram) error = 'notWebGLProgram';
  if (error === 0) return;
  const parts = [`error: ${error}`];
  if (program !== undefined) {
    parts.push(`glProgram._programObj isUndefined: ${program === undefined || program === null}`);
    parts.push(`glProgram._programObj is WebGLProgram: ${isProgram}`);
  }
  const info = hooks.graphicsInfo();
  if (info) parts.push(`info: ${info}`);
  hooks.graphicsError(`WebGL error: ${parts.join(' - ')}`);
}
