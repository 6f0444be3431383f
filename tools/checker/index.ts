/**
 * Finds what the code and the prefabs name and the content lacks, before a player does: pictures, data, sounds, texts
 * in every language, effects, animations, components. `OPTIONAL` holds what the game can do without.
 */
import { LANGUAGES } from '../../page/bootConfig';
import { Problems } from '../packer/problems';
import { root } from '../paths';
import { checkCharacters } from './characters';
import { type Need, readCode } from './code';
import { checkGoals } from './goals';
import { Inventory } from './inventory';
import { OPTIONAL } from './optional';
import { checkPrefab, effectNeeds, prefabNeeds } from './prefabs';
import { checkSizes } from './sizes';
import { checkTexts } from './texts';

/**
 * Needs of the code and of the prefabs pass through the same `judge`, so both follow the same
 * rules and exceptions. An empty list means that no check found a fault.
 */
export async function checkContent(): Promise<string[]> {
  const problems = new Problems();
  const inventory = await Inventory.read(problems);
  const { needs, names } = await readCode();
  const texts = inventory.texts();
  const animations = inventory.animations();
  const faults: string[] = [];

  const judge = (need: Need, place: string) => {
    const { what, key } = need;
    // A resource can be excused in two ways: `rate_window.text_bg_png` in `OPTIONAL` excuses the
    // picture in that one bundle, while a bare `stickers_png` excuses it wherever it is named.
    const id = what === 'resource' ? `${need.bundle}.${key}` : key;
    if (id in OPTIONAL || key in OPTIONAL) return;
    // A function, because it measures the key against every known one, which is worth the time
    // only once there is a fault. The key itself can come back when another bundle has it, and
    // that would be no advice.
    const similar = () => {
      const near = inventory.similar(key);
      return near && near !== key ? ` Did you mean "${near}"?` : '';
    };
    if (what === 'resource' && !inventory.has(need.bundle, need.kind, key)) {
      const advice = inventory.folders.has(need.bundle)
        ? `add it to ${inventory.folders.get(need.bundle)!.path.replace(root, '')}/.`
        : `there is no folder content/bundles/<group>/${need.bundle}/.`;
      faults.push(`${place} names "${key}" of the bundle "${need.bundle}": ${advice}${similar()}`);
    } else if (what === 'key' && !inventory.hasKey(key)) {
      faults.push(`${place} names "${key}", which no bundle has.${similar()}`);
    } else if (what === 'text' && !texts.has(key)) {
      faults.push(
        `${place} shows the text "${key}": write it in the texts/ of its bundle, in every language.`,
      );
    } else if (what === 'effect' && !inventory.effects.has(key)) {
      faults.push(
        `${place} fires the effect "${key}": add it to an effectsmap_json (null if nothing shall be heard).`,
      );
    } else if (what === 'animation' && !animations.has(key)) {
      faults.push(`${place} plays the animation "${key}", which no skeleton has.`);
    }
  };

  for (const [need, { file, line }] of needs) judge(need, `${file}:${line}`);
  for (const { data } of inventory.folders.values()) {
    // Effect maps and prefabs are found by the key of the data item. Their needs carry the file
    // without a line, as they are read from parsed data and not from text.
    for (const [key, { file, data: value }] of data) {
      const place = file.replace(root, '');
      if (key === 'effectsmap_json') for (const need of effectNeeds(value)) judge(need, place);
      if (!key.endsWith('_prefab_json')) continue;
      for (const need of prefabNeeds(value)) judge(need, place);
      for (const fault of checkPrefab(value, names, inventory)) faults.push(`${place}: ${fault}`);
    }
  }
  // Problems met while reading the folders come first, since they may explain faults further down.
  // English is left out for `checkTexts`, where it is the measure for the other languages, but
  // `checkCharacters` gets all of them.
  return [
    ...problems.list,
    ...faults,
    ...checkTexts(
      inventory,
      LANGUAGES.filter((language) => language !== 'en'),
    ),
    ...checkCharacters(inventory, LANGUAGES),
    ...checkSizes(inventory),
    ...checkGoals(inventory),
  ];
}
