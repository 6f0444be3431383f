/*
 * Stages a given prize picture with one shared size and position.
 */
import { stagedPrize } from '../../../kit/prize';

export const STAGE = { width: 548, height: 350 };

export const packOnStage = (prize: string) =>
  stagedPrize({ stage: 'beach_png', size: STAGE, prize, foot: -132, rise: 132 });
