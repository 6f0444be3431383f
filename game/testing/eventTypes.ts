/** Never run. The check of types fails as soon as one of these wrong connections compiles. */
import type { Node } from '#engine';
import { listen } from '../core/listen';
import { ComponentMap } from '../media/ComponentMap';
import { ScriptComponent } from '../scenes/components/ScriptComponent';
import { vandrel } from '../vandrel';

export function wrongEvents(owner: object): void {
  // @ts-expect-error a misspelt name
  vandrel.eventBus.on('pass_levl', (n: string) => n.length);
  // @ts-expect-error a listener that expects something else
  vandrel.eventBus.on('pass_level', (n: string) => n.length);
  // @ts-expect-error wrong arguments
  vandrel.eventBus.trigger('pass_level', 'not a boolean', 3);
  // @ts-expect-error an event of another emitter
  vandrel.user.on('pass_level', () => {});
  // @ts-expect-error a misspelt name at a facade
  connector.platform.on('paus', () => {});
  // @ts-expect-error an event of another service
  listen(connector.payments, 'login', () => {}, owner);
  // @ts-expect-error a listener that expects something else
  listen(connector.social, 'login', (id: string) => id.length, owner);
  // @ts-expect-error a service whose listeners stay for the whole run
  listen(connector.metrics, 'startDay', () => {}, owner);

  listen(connector.social, 'login', ({ newId }) => newId.length, owner);
}

export function wrongHooks(node: Node): void {
  // @ts-expect-error a misspelt name
  ComponentMap.callHooks(node, 'onRedy');
  // @ts-expect-error a missing argument
  ComponentMap.callFirstHook(node, 'onPlayIntro');
}

export class WrongHooks extends ScriptComponent {
  // @ts-expect-error a misspelt name; without `override` it is left to `tools/checkHooks.ts`
  override onRedy(): void {}
  // @ts-expect-error an argument that nobody passes
  override onResize(_width: number): void {}
}
