/** How long a test waits for anything. Machines that run many tests at once draw few frames. */
export const PATIENCE_MS = 60_000;
