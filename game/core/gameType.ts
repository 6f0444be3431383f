import { vandrel } from '../vandrel';

/** Some portals treat the maker's merge games apart. This game is none of them. */
export function isMergeGame(): boolean {
  const { type } = vandrel.config;
  return type === 'merge' || type === 'merge2';
}
