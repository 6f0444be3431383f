import type { PlaceRule } from '#engine';

export { forMode, type PerMode } from '../../ui/layout/forMode';

export const CENTER: PlaceRule = { x: { align: 'center' }, y: { align: 'center' } };
