import {
  director,
  easeBackIn,
  easeBackOut,
  MoveTo,
  type Node,
  type Point,
  RemoveSelf,
  Sequence,
} from '#engine';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';
import type { PersonDescription } from './companions';

type Person = string | PersonDescription;
/** One stands at the left. */
export type Persons = Person | { left?: Person; right?: Person };

export interface ShownPerson extends Node {
  role?: string;
  orientation?: string;
  originalPosition?: Point;
  isShown?: boolean;
}

type Side = 'left' | 'right';

const STYLE = defineStyles('WindowPersons', {
  offset: 50,
  position: {
    left: { x: { align: 'left', dx: 50 }, y: { align: 'bottom', dy: -240 } },
    right: { x: { align: 'right', dx: -50 }, y: { align: 'bottom', dy: -240 } },
  },
} as const);

const MOVE_SECONDS = 0.6;
const PERSON_ZORDER = 3;
/** Share of a person's width: more may not be cut off by the edge of the screen. */
const LEAST_INSIDE = 0.2;

export function bySide(persons?: Persons): { left?: Person; right?: Person } {
  const isPair = typeof persons === 'object' && ('left' in persons || 'right' in persons);
  return isPair ? persons : { left: persons as Person | undefined };
}

/** The characters that look in from the sides of a window. */
export class WindowPersons {
  visible = true;
  leftPerson?: ShownPerson;
  rightPerson?: ShownPerson;

  constructor(
    persons: Persons,
    readonly parentNode: Node,
    readonly nodesToAvoid: readonly (Node | undefined)[] = [],
  ) {
    const { left, right } = bySide(persons);
    if (left) this.leftPerson = this.createPerson(left);
    if (right) this.rightPerson = this.createPerson(atRight(right));
  }

  createPerson(description: Person): ShownPerson {
    const { Person } = vandrel;
    const person = new Person(Person.ParseOptions(description));
    person.setVisible(this.visible);
    person.setAnchorPoint(0.5, 0);
    this.parentNode.addChild(person, PERSON_ZORDER);
    return person;
  }

  update(): void {
    this.toggleVisible(this.positionPersons());
  }

  /** Tells whether there is room for all. */
  positionPersons(): boolean {
    const obstacle = this.findWidest();
    const sceneWidth = vandrel.resolution.getSceneSize().width;
    let isRoomForAll = true;
    for (const [person, side] of this.list()) {
      person.stopAllActions();
      const place = person.positionFromAlignment(STYLE.position[side]) as Point;
      if (obstacle) {
        const gap = (person.width + obstacle.width * obstacle.scale) / 2 + STYLE.offset;
        const isTooNear = Math.abs(place.x - obstacle.x) < gap;
        if (isTooNear) place.x = obstacle.x + (side === 'left' ? -gap : gap);
      }
      const least = LEAST_INSIDE * person.width;
      if (place.x < least || place.x > sceneWidth - least) isRoomForAll = false;
      else this.fitInside(person, place, sceneWidth);
      person.setPosition(place);
      person.originalPosition = place;
    }
    return isRoomForAll;
  }

  /** Rather a little smaller than cut off by the edge of the screen. */
  private fitInside(person: ShownPerson, place: Point, sceneWidth: number): void {
    const isLeft = place.x < sceneWidth / 2;
    const toEdge = isLeft ? place.x : sceneWidth - place.x;
    const room = toEdge + person.width / 2;
    const scale = Math.min(1, room / person.width);
    person.setScale(Math.sign(person.scaleX) * scale, scale);
    if (scale < 1) place.x = isLeft ? room / 2 : sceneWidth - room / 2;
  }

  toggleVisible(visible: boolean): void {
    if (this.visible === visible) return;
    this.visible = visible;
    for (const [person] of this.list()) {
      person.setVisible(visible);
      person.isShown = visible;
    }
    vandrel.scenes.onAvoidNodeVisibilityChanged();
  }

  showUp(): void {
    for (const [person] of this.list()) this.showPerson(person);
  }

  hide(): void {
    for (const [person] of this.list()) this.hidePerson(person);
  }

  showPerson(person: ShownPerson): void {
    person.stopAllActions();
    person.setPosition(this.getHidePosition(person));
    person.runAction(new MoveTo(MOVE_SECONDS, person.originalPosition!).easing(easeBackOut()));
  }

  hidePerson(person: ShownPerson): void {
    person.stopAllActions();
    const leave = new MoveTo(MOVE_SECONDS, this.getHidePosition(person)).easing(easeBackIn());
    person.runAction(new Sequence(leave, new RemoveSelf()));
  }

  getHidePosition(person: ShownPerson): Point {
    const { width } = director.getRunningScene()!;
    return { x: person === this.rightPerson ? width + person.width : -person.width, y: person.y };
  }

  setLeftPerson(description: Person): void {
    if (this.leftPerson && this.leftPerson.role === roleOf(description)) return;
    this.letGo(this.leftPerson);
    this.leftPerson = this.createPerson(description);
    this.welcome(this.leftPerson);
  }

  setRightPerson(description: Person): void {
    if (this.rightPerson && this.rightPerson.role === roleOf(description)) return;
    this.letGo(this.rightPerson);
    this.rightPerson = this.createPerson(atRight(description));
    this.welcome(this.rightPerson);
  }

  private letGo(person?: ShownPerson): void {
    if (person) this.hidePerson(person);
  }

  private welcome(person: ShownPerson): void {
    this.positionPersons();
    this.showPerson(person);
  }

  private list(): [ShownPerson, Side][] {
    const sides: [ShownPerson | undefined, Side][] = [
      [this.leftPerson, 'left'],
      [this.rightPerson, 'right'],
    ];
    return sides.filter((side): side is [ShownPerson, Side] => side[0] !== undefined);
  }

  private findWidest(): Node | undefined {
    const widthOf = (node: Node) => node.width * node.scale;
    return this.nodesToAvoid.reduce(
      (widest, node) => (node && (!widest || widthOf(node) > widthOf(widest)) ? node : widest),
      undefined,
    );
  }
}

const roleOf = (description: Person) => (typeof description === 'string' ? description : description.role);

function atRight(description: Person): PersonDescription {
  const record = typeof description === 'string' ? { role: description } : description;
  return { ...record, orientation: 'right' };
}
