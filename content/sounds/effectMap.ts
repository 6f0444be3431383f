import type { EffectMap, EffectRecord } from '../../game/media/Effects';

/** A sound of the bundle by its name, a vibration in milliseconds, or all that an effect can be. */
type Answer = string | number | EffectRecord;

/** Writes an `effectsmap_json`: what each event sounds and feels like. Null silences what earlier bundles say. */
export function effectMap(bundle: string, events: Record<string, Answer | Answer[] | null>): EffectMap {
  const toRecord = (answer: Answer): EffectRecord => {
    if (typeof answer === 'number') return { haptic: answer };
    if (typeof answer === 'string') return { sound: answer, bundle };
    return answer.sound || answer.music ? { bundle, ...answer } : answer;
  };
  const toRecords = (answers: Answer | Answer[]) => [answers].flat().map(toRecord);
  return Object.fromEntries(
    Object.entries(events).map(([event, answers]) => [event, answers === null ? null : toRecords(answers)]),
  );
}
