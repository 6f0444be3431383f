import { beforeEach, expect, test, vi } from 'vitest';
import { director, Node, type Scene } from '#engine';
import { Bundle } from '../../bundles/Bundle';
import { bundles } from '../../bundles/catalogue';
import { ComponentMap } from '../../media/ComponentMap';
import { vandrel } from '../../vandrel';
import { ScriptComponent } from '../components/ScriptComponent';
import { Prefab } from '../prefabs/Prefab';
import { SceneComponent } from './SceneComponent';

let log: string[];

/** Answers in place of the scene's own component when its option says so. */
class Override extends ScriptComponent<{ answers?: boolean }> {
  override onPlayIntro(next: () => void): boolean | undefined {
    log.push('own intro');
    if (this.options.answers) next();
    return this.options.answers;
  }
  override onCloseAction(): boolean | undefined {
    log.push('own close');
    return this.options.answers;
  }
}
Prefab.register({ Override });

beforeEach(() => {
  vi.useFakeTimers();
  log = [];
  Object.assign(vandrel, {
    config: {},
    gameModes: {},
    environment: { isMainScene: () => false },
    meta: { gotoMainLocation: (next: () => void) => next() },
    focusManager: {
      isFocused: () => false,
      display: ({ focus, action }: { focus: string; action(next: () => void): void }) =>
        action(() => log.push(`end of ${focus}`)),
    },
  });
  return () => vi.useRealTimers();
});

function openScene(answers?: boolean): SceneComponent {
  const components = { SceneComponent: { sceneName: 'SCENE_GAME' }, Override: { answers } };
  const scene = Prefab.instantiate({ type: 'scene', components }) as Scene;
  director.runScene(scene);
  return ComponentMap.get(scene, SceneComponent)!;
}

test.each([
  [true, ['own intro', 'played', 'own close']],
  [undefined, ['own intro', 'played', 'own close', 'end of closeScene']],
])("a scene's other components come first (answer: %s)", (answers, expected) => {
  const component = openScene(answers);
  component.playIntro(() => log.push('played'));
  component.closeAction();
  vandrel.focusManager.isFocused = () => true;
  component.closeAction();
  expect(log).toEqual(expected);
});

test('nodes make room once for all that came and went in a turn, and no more when the scene has gone', () => {
  const component = openScene();
  const button = new Node();
  button.updateDynamicPosition = (flag) => void log.push(`moved ${flag}`);
  component.node.addChild(button);
  const board = new Node();
  board.avoidNode = 'BoardView';
  component.node.addChild(board);
  component.onAfterResize();
  expect(component.getAvoidNodes(['BoardView', 'Window'])).toEqual([board]);
  vi.runAllTimers();
  expect(log).toEqual(['moved true']);

  component.node.removeChild(board);
  expect(component.getAvoidNodes(['BoardView'])).toEqual([]);
  openScene();
  vi.runAllTimers();
  expect(log).toEqual(['moved true']);
});

test('a node that is kept between scenes is forgotten when it is cleaned up', () => {
  const rewards = new Node();
  SceneComponent.retainBetweenScenes(rewards);
  expect([...SceneComponent.RETAINED_NODES]).toEqual([rewards]);
  openScene().node.addChild(rewards);
  rewards.removeFromParent();
  expect(SceneComponent.RETAINED_NODES.size).toBe(0);
});

test('a turned scene keeps its picture until the other one has come, and forgets that one when turned back', () => {
  for (const name of ['upright', 'wide']) bundles[name] = new Bundle(name, { urls: {}, meta: {} });
  const loads: (() => void)[] = [];
  const loadBundle = (_name: string, options: { onSuccess(): void }) => loads.push(options.onSuccess);
  Object.assign(vandrel, { bundleLoader: { loadBundle, deleteBundle() {} } });
  const component = openScene();
  component.setBackground = () => void log.push(component.styling!.bundle!);
  component.setStyling({ bundle: 'upright' });

  component.changeStyling({ bundle: 'upright' });
  component.changeStyling({ bundle: 'wide' });
  expect([loads.length, log]).toEqual([1, []]);
  component.changeStyling({ bundle: 'upright' });
  for (const finish of loads) finish();
  expect(log).toEqual(['upright']);
});
