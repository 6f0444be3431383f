import { element } from '../element';

export function button(label: string, onclick: () => void, className = ''): HTMLButtonElement {
  return element('button', { type: 'button', onclick, className }, label);
}

export function row(...children: Node[]): HTMLElement {
  return element('div', { className: 'row' }, ...children);
}

export function card(title: string, ...children: Node[]): HTMLElement {
  return element('section', { className: 'card' }, element('h2', {}, title), ...children);
}

export function setting(label: string, input: HTMLElement): HTMLElement {
  input.ariaLabel = label;
  return element('label', { className: 'setting' }, label, input);
}

export function select(name: string, options: readonly string[]): HTMLSelectElement {
  return element('select', { name }, ...options.map((value) => element('option', { value }, value)));
}

/** Buttons of which one is pressed, the first to begin with. */
export function switcher<Name extends string>(
  names: Name[],
  onPress: (name: Name) => void,
): HTMLButtonElement[] {
  const press = (pressed: Name) => {
    for (const [index, made] of buttons.entries()) made.ariaPressed = String(names[index] === pressed);
    onPress(pressed);
  };
  const buttons = names.map((name) => button(name, () => press(name)));
  press(names[0]!);
  return buttons;
}

/** The form stays on its page and hands over its values by name. */
export function onSubmit(
  form: HTMLFormElement,
  submit: (values: Record<string, string>) => void,
): HTMLFormElement {
  form.onsubmit = (event) => {
    event.preventDefault();
    submit(Object.fromEntries(new FormData(form)) as Record<string, string>);
  };
  return form;
}
