/** What only other platforms and other maps use. */
import type { Node } from '#engine';
import type { Dialogue } from '../../scenes/Dialogue';
import type { ScrollView, ZoomHandler } from '../../ui/scroll/ScrollView';

export class ScoreTracker {}

export class InstantTournament {}

export interface PortalsToCome {
  DialogueView?: new (dialogue: Dialogue) => Node;
  ZoomHandler?: new (view: ScrollView, options: object) => ZoomHandler;
}
