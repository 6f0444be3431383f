import type { PlaceRule } from '#engine';

export const CENTER: PlaceRule = { x: { align: 'center' }, y: { align: 'center' } };
