import { beforeEach, expect, test } from 'vitest';
import { director, Node, Scene } from '#engine';
import { padding } from '../../core/geometry';
import { vandrel } from '../../vandrel';
import { WindowOffer } from './WindowOffer';
import { WindowPersons } from './WindowPersons';

const WIDE = 2;
const screen = { width: 1600, height: 1334 };
let parent: Node;
let told: number;

function box(width: number, x = 0): Node {
  const node = new Node();
  node.setAnchorPoint(0.5, 0.5);
  node.setContentSize(width, 400);
  node.setPosition(x, 600);
  return node;
}

beforeEach(() => {
  screen.width = 1600;
  told = 0;
  class Person extends Node {
    static ParseOptions = (person: string | object) =>
      typeof person === 'string' ? { role: person } : person;
    constructor(readonly description: { role: string }) {
      super();
      this.setContentSize(200, 400);
    }
    get role() {
      return this.description.role;
    }
  }
  Object.assign(vandrel, {
    Person,
    config: {},
    scenes: { onAvoidNodeVisibilityChanged: () => told++ },
    resolution: { mode: WIDE, getSceneSize: () => screen, getSafePadding: () => padding({ bottom: 30 }) },
  });
  const scene = new Scene();
  scene.setContentSize(screen);
  director.runScene(scene);
  parent = box(0);
  parent.setContentSize(screen);
  scene.addChild(parent);
});

test('characters keep clear of the window, and go together when one has no room', () => {
  const persons = new WindowPersons({ left: 'hero', right: 'guide' }, parent, [
    undefined,
    box(100, 800),
    box(900, 800),
  ]);
  const look = () => [persons.leftPerson!, persons.rightPerson!].map(({ x, visible }) => [x, visible]);
  persons.update();
  // Half of both widths and 50 between them.
  expect(look()).toEqual([
    [150, true],
    [1450, true],
  ]);
  screen.width = 1470;
  persons.update();
  expect(look().map(([, visible]) => visible)).toEqual([false, false]);
  screen.width = 1600;
  persons.update();
  expect([look()[0], told]).toEqual([[150, true], 2]);

  const { leftPerson } = persons;
  persons.setLeftPerson('hero');
  expect(persons.leftPerson).toBe(leftPerson);
  persons.setLeftPerson({ role: 'guide', emotion: 'happy' });
  expect(persons.leftPerson).not.toBe(leftPerson);
});

test('a character that the edge of the screen would cut off shrinks into the room that is left', () => {
  const persons = new WindowPersons({ left: 'hero', right: 'guide' }, parent, [box(1200, 800)]);
  persons.update();
  const look = [persons.leftPerson!, persons.rightPerson!].map(({ x, scaleX, visible }) => [
    x,
    scaleX,
    visible,
  ]);
  // Between the edge and the 50 units beside the window.
  expect(look).toEqual([
    [75, 0.75, true],
    [1525, 0.75, true],
  ]);
});

test('an offer is a pack where there is room, else a button, and nothing once it has expired', () => {
  const shown: string[] = [];
  class Pack extends Node {
    static checkBundles = (bundle?: string) => bundle === 'pack';
    static getStyles = () => ({
      offsetX: -50,
      offsetY: 100,
      spaceRequired: 100,
      visibleResolutionModes: [WIDE],
    });
    pack = box(400);
    show = () => shown.push('pack');
    hide = () => shown.push('no pack');
    getOverlapNode = () => undefined;
  }
  class Button extends Node {
    show = () => shown.push('button');
  }
  Object.assign(vandrel, { PackOfferComponent: Pack, OfferButtonComponent: Button });
  const offer = new WindowOffer(parent, { bundle: 'pack', positioningStartOffset: 300 });
  expect([offer.packView!.x, offer.packView!.y, offer.offerButton]).toEqual([1050, 70, undefined]);
  offer.show();
  screen.width = 800;
  offer.update();
  expect(offer.getOverlapNode()).toBe(offer.offerButton);
  offer.hide(true);
  expect(offer.offerButton).toBeUndefined();
  offer.expireOffer();
  offer.show();
  expect([shown, parent.children]).toEqual([['pack', 'no pack', 'button', 'no pack'], []]);
});
