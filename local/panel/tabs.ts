import { DESTINATIONS } from '../destinations';
import { element } from '../element';
import { type Destination, WEEKDAYS } from '../Setup';
import type { Stage } from './Stage';
import { button, card, onSubmit, row, select, setting } from './widgets';

/** The id of the list from which the name of a phone takes its suggestions. */
export const PHONES_LIST = 'phones';

const UNCHANGED = 'as it is';

export function drawDestinations(stage: Stage): HTMLElement {
  const draw = ([goto, { title, hint, level, weekday }]: [string, Destination]) =>
    element(
      'button',
      { className: 'destination', title: `?goto=${goto}`, onclick: () => stage.open({ goto }) },
      title,
      element('span', { className: 'where' }, weekday ? `level ${level} · ${weekday}` : `level ${level}`),
      hint && element('span', { className: 'faint' }, hint),
    );
  return element(
    'div',
    { className: 'tab' },
    element(
      'p',
      { className: 'faint' },
      'Each entry replaces the player of this phone and resets the choices.',
    ),
    ...Object.entries(DESTINATIONS).map(([title, group]) => card(title, ...Object.entries(group).map(draw))),
  );
}

/** The fields are named as the options of the address. */
export function drawPlayer(stage: Stage): HTMLElement {
  const number = (name: string, placeholder: string, min = '0') =>
    element('input', { name, placeholder, min, type: 'number' });
  const phone = element('input', { name: 'phone', placeholder: 'the first', value: stage.phoneName });
  phone.pattern = '[\\w\\-]*';
  phone.setAttribute('list', PHONES_LIST);
  const form = element(
    'form',
    {},
    card(
      'Phone and player',
      setting('Phone', phone),
      setting('Level', number('level', 'keep the player', '1')),
      setting('Coins', number('coins', '0')),
      setting('Registered, days ago', number('registered', '0')),
      setting('Weekday', select('weekday', [UNCHANGED, ...WEEKDAYS])),
      setting('Debug build', select('debug', [UNCHANGED, 'on', 'off'])),
      element(
        'p',
        { className: 'faint' },
        'Level, coins and registration make a new player, at level 1 unless you choose another.',
      ),
      element('button', { className: 'main' }, 'Open the game'),
    ),
  );
  onSubmit(form, (values) => {
    const given = Object.entries(values).filter(([, value]) => value && value !== UNCHANGED);
    stage.open({ phone: '', ...Object.fromEntries(given) });
  });
  const wipe = () => {
    if (confirm('Forget all phones, players and choices, and set the clock back?')) stage.open({ wipe: '' });
  };
  const reinstall = button('Reinstall the app', () => stage.open({ reinstall: '' }));
  return element(
    'div',
    { className: 'tab' },
    form,
    card('Begin again', row(reinstall, button('Wipe everything', wipe, 'danger'))),
  );
}
