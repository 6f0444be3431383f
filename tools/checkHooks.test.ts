/*
 * Gives findUncalledHooks three small files for each case and looks at whether the method of Probe
 * is reported.
 */
import { expect, test } from 'vitest';
import { findUncalledHooks } from './checkHooks';

const cases: [name: string, base: string, method: string, isReported: boolean][] = [
  ['a misspelt hook', 'ScriptComponent', 'onRedy', true],
  ['a misspelt hook further down the line', 'Controller<Options>', 'onRedy', true],
  ['a misspelt hook after options of several lines', 'ScriptComponent<{\n  id: 1;\n}>', 'onRedy', true],
  ['a hook that the compiler has checked', 'ScriptComponent', 'override onReady', false],
  ['a handler that a prefab names', 'ScriptComponent', 'onPlayClicked', false],
  ['a class that is no component', 'Node', 'onEnter', false],
];

test.each(cases)('%s', (_name, base, method, isReported) => {
  // Controller.ts makes Controller a component, so a Probe that extends it is one at second hand.
  // The prefab names onPlayClicked, which is why that handler counts as used.
  const faults = findUncalledHooks({
    'Controller.ts': 'export class Controller<T extends object> extends ScriptComponent<T> {}\n',
    'plugin.ts': `class Probe extends ${base} {\n  ${method}(): void {}\n}\n`,
    'prefab.json': '{ "onClicked": "#controller.onPlayClicked" }',
  });
  // The whole list is compared, so a second fault would fail the case too.
  expect(faults).toEqual(isReported ? [expect.stringContaining(`nothing calls Probe.${method}`)] : []);
});
