import type { ControlGroup, ControlInput, ControlState, Field } from '../controls';
import { element } from '../element';
import { card, onSubmit, select, setting } from './widgets';

/** The id of the list from which a field for a player takes its suggestions. */
export const PLAYERS_LIST = 'players';

type StateOf<Kind> = Extract<ControlState, { kind: Kind }>;

/** Draws groups of controls once, and then only their values: a half-filled form outlives every update. */
export class ControlsView {
  readonly node = element('div', { className: 'tab' });
  private readonly updates = new Map<string, (state: never) => void>();
  private drawnIds = '';

  constructor(private readonly use: (id: string, input: ControlInput) => void = () => {}) {}

  show(groups: ControlGroup[]): void {
    const states = groups.flatMap(({ controls }) => controls);
    const ids = states.map(({ id }) => id).join();
    if (ids !== this.drawnIds) {
      this.drawnIds = ids;
      const drawGroup = ({ title, controls }: ControlGroup) =>
        card(title, ...controls.map((one) => this.draw(one)));
      this.node.replaceChildren(...groups.map(drawGroup));
    }
    for (const state of states) this.updates.get(state.id)?.(state as never);
  }

  private draw(state: ControlState): HTMLElement {
    if (state.kind === 'choice') return this.drawChoice(state);
    return state.kind === 'action' ? this.drawAction(state) : this.drawListing(state);
  }

  private drawChoice({ id, label, options }: StateOf<'choice'>): HTMLElement {
    const input = select(id, options);
    input.onchange = () => this.use(id, input.value);
    input.title = `In an address: ${id}=…`;
    let shown: string | undefined;
    this.updates.set(id, ({ value }: StateOf<'choice'>) => {
      // Setting it closes a list that is open.
      if (value !== shown) input.value = value;
      shown = value;
    });
    return setting(label, input);
  }

  private drawAction({ id, label, fields }: StateOf<'action'>): HTMLElement {
    const inputs = Object.entries(fields).map(([name, field]) =>
      element('label', { className: 'faint' }, name, drawField(name, field)),
    );
    const form = element('form', { className: 'row action' }, ...inputs, element('button', {}, label));
    return onSubmit(form, (values) => this.use(id, values));
  }

  private drawListing({ id, label }: StateOf<'listing'>): HTMLElement {
    const count = element('span', { className: 'faint' });
    const list = element('ol');
    let shown: string | undefined;
    this.updates.set(id, ({ lines }: StateOf<'listing'>) => {
      if (lines.join('\n') === shown) return;
      shown = lines.join('\n');
      count.textContent = lines.length ? `latest ${lines.length}` : 'none';
      list.replaceChildren(...lines.map((line) => element('li', {}, line)).reverse());
    });
    return element('details', {}, element('summary', {}, label, count), list);
  }
}

function drawField(name: string, field: Field): HTMLElement {
  if (typeof field !== 'string') return select(name, field);
  const input = element('input', field === 'number' ? { name, type: 'number', step: 'any' } : { name });
  if (field === 'player') {
    input.setAttribute('list', PLAYERS_LIST);
    input.required = true;
  }
  return input;
}
