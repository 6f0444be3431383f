import { vi } from 'vitest';
import { Node } from '#engine';
import { GameSceneComponent } from '../../levels/scene/GameSceneComponent';
import { Scenes } from '../../scenes/stage/Scenes';
import { vandrel } from '../../vandrel';
import { BoardTutorialHelper } from '../tutorials/BoardTutorial';

/** Lets the lessons come up in a game without a screen: each level gets bare nodes for them to point at. */
export function allowLessons(): void {
  vi.mocked(BoardTutorialHelper.listTutorialWords).mockRestore();
  const { onBeforeSceneLoaded } = GameSceneComponent.prototype;
  vi.spyOn(GameSceneComponent.prototype, 'onBeforeSceneLoaded').mockImplementation(function (
    this: GameSceneComponent,
  ) {
    onBeforeSceneLoaded.call(this);
    const add = <Members extends object>(members: Members) => {
      const view = Object.assign(new Node(), members);
      this.node.addChild(view);
      return view;
    };
    const views = {
      keypadView: add({ letters: this.game.keypad.letters.map((letter) => add({ letter })) }),
      boardView: add({ grid: add({ getCell: () => undefined }) }),
    };
    vi.spyOn(Scenes, 'GetSceneComponent').mockReturnValue(views);
    for (const booster of vandrel.boosters.listBoosters().filter((one) => one.isAvailable())) {
      const button = add({ getForceImportantNodes: () => [], getForceHighlights: () => [] });
      booster.onGetView = button.createListener(() => button);
    }
  });
}
