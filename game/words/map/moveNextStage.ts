import type { Next } from '../../core/ActionPlayer';
import { windowStep } from '../../scenes/focus/windowStep';
import { Plot } from '../../scenes/stage/Plot';
import { Scenes } from '../../scenes/stage/Scenes';
import { vandrel } from '../../vandrel';
import { FinishEpisodeWindow } from './FinishEpisodeWindow';
import type { HoseLocation } from './HoseLocation';

/** Past the last episode the map goes on to the page that promises more. */
const TO_LAST_PAGE = 1.4;

/** An episode is finished: its window, the next page, and the story that begins there. */
export function moveNextStage(location: HoseLocation): void {
  const { focusManager, HoseSceneComponent } = vandrel;
  const finishEpisode = windowStep(() => new FinishEpisodeWindow(location.stage));
  const turnPage = (next: Next) => {
    const wonAhead = location.countWonAhead();
    location.setStage(location.stage + 1);
    location.setProgress(wonAhead);
    next();
  };
  const scroll = (next: Next) => {
    const scene = Scenes.GetSceneComponent(HoseSceneComponent);
    const position = location.stage + (location.canMoveNext() ? 0 : TO_LAST_PAGE);
    if (scene) scene.gotoNextStage(next, position);
    else next();
  };
  const beginEpisode = (next: Next) => Plot.onStartEpisode(next, { episodeNo: location.stage });
  const actions = [finishEpisode, turnPage, scroll, beginEpisode];
  focusManager.display({ focus: 'moveNextStage', actions });
}
