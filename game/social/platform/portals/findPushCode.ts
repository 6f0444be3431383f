import { PUSHES } from '../../pushes/PUSHES';

/** Some portals hand back only the id of the push that was opened. */
export function findPushCode(id: string): string | undefined {
  return Object.values(PUSHES).find((push) => String(push.id) === id)?.code;
}
