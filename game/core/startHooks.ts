/**
 * What a game type or a feature wants done while the services are made. Each entry is written by its owner, next to the
 * code that it starts; only the configured type and the configured features run, in the order of their list.
 */
export type StartHook = (isNewPlayer: boolean) => void;

export const InitByType: Record<string, StartHook> = {};
export const InitByFeature: Record<string, StartHook> = {};
