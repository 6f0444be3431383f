import './applyLoadedProgress';
import './snapshotSections';

export { ConflictSnapshotView } from './ConflictSnapshotView';
export { ConflictWindow } from './ConflictWindow';
export { CorruptedWindow } from './CorruptedWindow';
export {
  DeleteAccountConfirmationWindow,
  DeleteAccountInformationWindow,
  DeleteAccountRestartWindow,
  DeleteAccountWindow,
} from './deleteAccountWindows';
export { importProgress, type PendingImport } from './importProgress';
export { MigrationNoticeWindow } from './MigrationNoticeWindow';
export { SoftConversionWindow } from './SoftConversionWindow';
export { SyncPlacements } from './SyncPlacements';
export { UserDelete } from './UserDelete';
