export const SLOT_MAIN = '';
export const SLOTS: readonly string[] = [SLOT_MAIN];
