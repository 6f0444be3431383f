import { bundles } from '../../bundles/catalogue';
import type { VirtualJson } from '../../bundles/VirtualJson';
import type { PersonDescription } from '../../scenes/windows/companions';
import { vandrel } from '../../vandrel';

declare module '../skins/SkinManager' {
  interface SkinSlots {
    /** The suffix of the bundles that hold the characters in the skin's dress. */
    getPerson: string;
  }
}

export interface PersonRecord {
  name: string;
  /** What a window loads before it shows the character. */
  bundle: string;
  json: VirtualJson;
}

/** The skeleton and the bundle of each role that the configuration names. */
export class PersonsLibrary {
  readonly data: Record<string, PersonRecord> = {};

  constructor() {
    const { persons, personsMinimal, debugMode } = vandrel.config;
    for (const [group, roles] of Object.entries(persons)) {
      for (const [role, name] of Object.entries(roles)) {
        const json = bundles[`person_${role}`]?.jsons[`${role}_json`];
        // A release goes without the role: whoever shows a character asks for it first.
        if (json) this.add(role, { name, bundle: `persons_${group}`, json });
        else if (debugMode) throw new Error(`No person for role: ${role}`);
      }
    }
    const missing = Object.keys(personsMinimal).find((role) => !this.getMinimalJson(role));
    if (debugMode && missing) throw new Error(`No minimalPerson for role: ${missing}`);
  }

  add(role: string, record: PersonRecord): void {
    this.data[role] = record;
  }

  /** In the dress of the active skin, where it has one. */
  getRole(role: string): PersonRecord | undefined {
    const record = this.data[role];
    const suffix = vandrel.skins.getSlot('getPerson');
    if (!record || !suffix) return record;
    const jsons = bundles[`person_${role}${suffix}`]?.jsons;
    const json = jsons?.[`${role}_json`] ?? jsons?.[`${role}${suffix}_json`];
    return json ? { name: record.name, bundle: record.bundle + suffix, json } : record;
  }

  /** The first one whose role this game has. */
  choose(...wishes: (string | PersonDescription | undefined)[]): PersonDescription | undefined {
    return wishes
      .map((wish) => (typeof wish === 'string' ? { role: wish } : wish))
      .find((wish) => wish?.role !== undefined && wish.role in this.data);
  }

  getData(): Record<string, PersonRecord> {
    return Object.fromEntries(Object.keys(this.data).map((role) => [role, this.getRole(role)!]));
  }

  /** The small figure of a speech box. */
  getMinimalJson(role: string): VirtualJson | undefined {
    return bundles[`person_minimal_${role}`]?.jsons[`${role}_minimal_json`];
  }

  getVerticalDialogueJson(role: string): VirtualJson | undefined {
    return bundles.vertical_dialogue?.jsons[`${role}_vertical_dialogue_json`];
  }
}
