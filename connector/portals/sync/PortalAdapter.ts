import type { OnError } from '../../core/sync/SyncTransport';
import type { TransportAdapter } from '../../core/sync/SyncTransportClient';
import type { Snapshot } from '../../core/sync/syncTypes';

/** The portals speak in promises, the transport in call-backs. */
export abstract class PortalAdapter implements TransportAdapter {
  /** A full write leaves nothing but these members. */
  protected abstract write(members: Snapshot, isFull: boolean): Promise<unknown>;
  protected abstract read(): Promise<Snapshot>;

  /** At least the member "session". */
  protected readSession(): Promise<Snapshot> {
    return this.read();
  }

  saveData(data: Snapshot, options: { syncout?: boolean }, onSuccess: () => void, onError: OnError): void {
    this.write(data, Boolean(options.syncout)).then(() => onSuccess(), onError);
  }

  loadSession(onSuccess: (session?: string) => void, onError: OnError): void {
    this.readSession().then(({ session }) => onSuccess(session as string | undefined), onError);
  }

  loadData(onSuccess: (data?: Snapshot) => void, onError: OnError): void {
    this.read().then(onSuccess, onError);
  }
}
