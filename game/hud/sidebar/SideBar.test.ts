import { expect, it } from 'vitest';
import { Node } from '#engine';
import { pass, startGame } from '../../testing/startGame';
import { vandrel } from '../../vandrel';
import { InviteIcon } from './InviteIcon';
import { OfferIcon } from './OfferIcon';
import { SideBar } from './SideBar';
import { SideBarIcon, type SideBarIconOptions } from './SideBarIcon';

const FORCE = { id: 18 };

function startOnMap() {
  const app = startGame({ level: 5 });
  app.showMap();
  pass(1000);
  vandrel.sideBar.refreshAllIcons();
  return app;
}

function add(title: string, options: SideBarIconOptions = {}): SideBarIcon {
  const icon = new SideBarIcon({ available: true, title, ...options });
  vandrel.sideBar.addTemporaryIcon(icon);
  return icon;
}

it('orders icons by priority, then by age, and reports each move into an empty slot', () => {
  startOnMap();
  const { sideBar } = vandrel;
  sideBar.findIconByClassName(InviteIcon)!.title = 'invite';
  const slots: (string | undefined)[] = ['invite'];
  const put = (index: number, title?: string) => {
    expect(slots[index]).toBeUndefined();
    slots[index] = title;
  };
  sideBar.onAddIcon = (index) => put(index, sideBar.icons[index]!.title);
  sideBar.onRemoveIcon = (index) => void delete slots[index];
  sideBar.onMoveIcon = (to, from) => {
    put(to, slots[from]);
    delete slots[from];
  };
  add('offer', { priority: 0 });
  const late = add('late', { available: false });
  const race = add('race');
  add('sale', { priority: 0 });
  expect(slots.join(' ')).toBe('race invite offer sale');
  late.available = true;
  sideBar.resetIcon(late);
  sideBar.removeTemporaryIcon(race);
  sideBar.removeTemporaryIcon(race);
  expect(slots.join(' ').trim()).toBe('late invite offer sale');
});

it('gives a wide icon its placeholders, and takes them away with it', () => {
  startOnMap();
  const { sideBar } = vandrel;
  const wide = Object.assign(add('wide', { available: false }), { available: true, countOfSlots: () => 3 });
  sideBar.refreshAllIcons();
  expect(sideBar.icons.length).toBe(4);
  sideBar.removeTemporaryIcon(wide);
  expect(sideBar.icons).toEqual([expect.any(InviteIcon)]);
});

it('points at no icon that is locked or has no slot', () => {
  startOnMap();
  const { sideBar } = vandrel;
  const icons = Array.from({ length: 11 }, (_, index) => add(`${index}`, { locked: index === 0 }));
  icons[0]!.getForce = icons[10]!.getForce = () => FORCE;
  expect(sideBar.anyIconWithForceIndex()).toBeUndefined();
  sideBar.removeTemporaryIcon(icons[3]);
  expect(sideBar.anyIconWithForceIndex()).toBe(9);
});

const mishaps: [name: string, happen: (icon: SideBarIcon) => void][] = [
  ['has no view', () => {}],
  ['is off the stage', () => (vandrel.sideBar.onForceIcon = () => vandrel.forces.create(new Node(), FORCE))],
  ['is locked meanwhile', (icon) => icon.setLocked(true)],
];
it.each(mishaps)('frees the screen when the icon of a hint %s', (_name, happen) => {
  startOnMap();
  const icon = Object.assign(add('cup'), { getForce: () => FORCE });
  vandrel.sideBar.showAnyForce();
  expect(vandrel.focusManager.getFocus()).toBe('sidebarIconForce');
  happen(icon);
  pass(1300);
  expect([vandrel.focusManager.getFocus(), vandrel.forces.isShown(FORCE)]).toEqual([false, false]);
});

it('marks the invitation until its first press, and counts only one that was sent', () => {
  const app = startOnMap();
  const find = () => vandrel.sideBar.getIconByClassName(InviteIcon)!;
  const countShares = () => app.events.filter(([name]) => name === 'invite_icon_share').length;
  expect(find().attention).toBe(true);
  for (const [button, shares] of [
    ['cancel', 0],
    ['send', 1],
  ] as const) {
    find().onPressed();
    pass(500);
    app.phone.sheets.press(button);
    pass(2000);
    expect([find().attention, countShares(), vandrel.focusManager.getFocus()]).toEqual([
      false,
      shares,
      false,
    ]);
  }
  app.restart();
  vandrel.sideBar.refreshAllIcons();
  expect(find().attention).toBe(false);
});

const titles: [name: string, timeLeft: number, hasAttention: boolean, title: string | undefined][] = [
  ['its time before all else', 5000, true, undefined],
  ['"Ready" before its price', 0, true, 'Ready'],
  ['its price', 0, false, '$3'],
];
it.each(titles)('an offer shows %s', (_name, timeLeft, hasAttention, title) => {
  startOnMap();
  const logic = {
    isIconAvailable: () => true,
    getTimeLeft: () => timeLeft,
    hasIconAttention: () => hasAttention,
    getIconTitle: () => '$3',
  };
  vandrel.sideBar.addTemporaryIcon(new OfferIcon({ type: 7, logic }));
  const icon = vandrel.sideBar.findOfferIcon(7)!;
  expect([icon.title, icon.leftTime]).toEqual([title, timeLeft]);
});

it('leaves the first places and the invitation to a merge map', () => {
  startOnMap();
  const { sideBar, meta } = vandrel;
  const invite = sideBar.findIconByClassName(InviteIcon)!;
  Object.assign(vandrel, { questsGroupIcon: { isAvailable: () => false } });
  expect([sideBar.getSlots().length, invite.available]).toEqual([10, true]);
  Object.assign(meta.getLocationMeta(meta.getMainLocationId()), { locationType: 'merge' });
  sideBar.refreshAllIcons();
  expect([sideBar.getSlots()[0], sideBar.getSlots().length, invite.available]).toEqual([
    { row: 1, col: SideBar.LEFT_COLUMN },
    8,
    false,
  ]);
});
