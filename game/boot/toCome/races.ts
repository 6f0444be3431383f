/** Kings cup and lightning rush. */
import type { Node } from '#engine';

export interface RacesToCome {
  KingsCupButterfly?: new () => unknown;
  KingsCupMarksView?: new () => Node;
  LightningRushMarksView?: new () => Node;
}
