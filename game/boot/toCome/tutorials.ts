/** What leads the player. */

import type { Node } from '#engine';
import { EMPTY_FUNCTION } from '../../core/callbacks';
import { EventEmitter, type NoEvents } from '../../core/EventEmitter';
import type { GameEvents } from '../../core/GameEvents';
import type { ShownPerson } from '../../scenes/windows/WindowPersons';

type Callback = () => void;

export class CenterHint {
  createTextHint(_message: string, _position?: string): void {}
  finishCenterHint(): void {}
  show(_message: string): void {}
  hide(): void {}
  remove(): void {}
  destructor(): void {}
}

export class PersonsLibrary {
  getPerson(_role: string): undefined {}
  choose(_first: string, _second: string): { role: string } | undefined {
    return undefined;
  }
  getRole(_role: string): { bundle: string } | undefined {
    return undefined;
  }
}

interface TutorialEvents extends Pick<GameEvents, 'window_shown' | 'window_closed'> {
  nextTutorialStep: [];
  finishTutorial: [];
  chooseLetter: [];
  discover_word: [];
  executeBooster: [];
  executeOpenLetterBooster: [];
  help_button_clicked: [];
}

export class Tutorial extends EventEmitter<TutorialEvents> {
  active?: undefined;
  register(_scenario: unknown): void {}
  isActive(): boolean {
    return false;
  }
  onAfterResize(): void {}
  getActive(): { getCurrentStep(): { word?: string } | undefined } | undefined {
    return undefined;
  }
  getAvailableScenario(): undefined {}
  startScenario(_scenario?: unknown): void {}
  startNextStep(): void {}
  stop(_reason: string): void {}
  start(_name?: string, callback: Callback = EMPTY_FUNCTION): void {
    callback();
  }
}

export class Forces extends EventEmitter<NoEvents> {
  isShown(_force: { id?: number }): boolean {
    return true;
  }
  isCompleted(_id: number): boolean {
    return true;
  }
  complete(_id: number): void {}
  /** For this node, and not shown yet. */
  isAvailable(_node: unknown, _force: object): boolean {
    return false;
  }
  isRunningForce(_force?: object): boolean {
    return false;
  }
  create(_node: unknown, _force: object, _options?: object): void {}
  onceForceClosed(callback: Callback): void {
    callback();
  }
  closeRunningForce(): void {}
  loadLocationForces(_id: number | string): void {}
}

/** Points at a move after a while without one. */
export class AvailableMove extends EventEmitter<NoEvents> {
  pause(_reason?: string): void {}
  resume(_reason?: string): void {}
  clear(): void {}
  onAfterResize(): void {}
}

export interface TutorialsToCome {
  CenterHintView?: new (hint: object) => Node;
  Person?: {
    new (description: object): ShownPerson;
    ParseOptions(description: string | object): object;
  };
  FingerView?: {
    currentFinger?: Node;
    hintTap(node: Node, options: { delay: number; repeatDelay?: number; scale?: number }): Node;
    remove(finger: Node, instantly?: boolean): void;
  };
  Forces?: { METHA_PLAY_BUTTON: object };
}

/** On the namespace `levels`. */
export interface LevelsToCome {
  tutorial?: { stop(): void };
}
