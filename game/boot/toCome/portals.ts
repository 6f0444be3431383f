/** What only other platforms and other maps use. */
import type { Dialogue } from '../../scenes/Dialogue';
import type { ScrollView, ZoomHandler } from '../../ui/scroll/ScrollView';

export class ScoreTracker {}

export class InstantTournament {}

export interface PortalsToCome {
  DialogueView?: new (dialogue: Dialogue) => object;
  ZoomHandler?: new (view: ScrollView, options: object) => ZoomHandler;
}
