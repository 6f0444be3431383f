import { offerWindow } from '../../../kit/prefab';

/** The frame of both windows: title, leaves, cross and help. */
export const cupWindow = (name: string, params: object) =>
  offerWindow(name, { help: `#${name}Controller.onHelp`, ...params });
