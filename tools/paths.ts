import { fileURLToPath } from 'node:url';

/** The project's folder, with a slash at its end. */
export const root = fileURLToPath(new URL('..', import.meta.url));
export const dist = `${root}dist/`;
/** Files of the remote configuration, for the server that hands them out. */
export const distServer = `${root}dist-server/`;
/** What the tools keep between two runs; safe to delete. */
export const cache = `${root}.cache/`;
