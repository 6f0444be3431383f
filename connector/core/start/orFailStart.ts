/**
 * For what the connector's start cannot go on without. The game waits for that start and can show nothing yet, so the
 * page is told, which has a dialog of its own. The error is still raised, and so reported.
 */
export function orFailStart<A extends unknown[]>(step: (...args: A) => void): (...args: A) => void {
  return (...args) => {
    try {
      step(...args);
    } catch (error) {
      if (!globalThis.connectorInited) window.dispatchEvent(new Event('connector:startFailed'));
      throw error;
    }
  };
}
