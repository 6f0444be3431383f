import './applyLoadedProgress';
import './snapshotSections';

export { ConflictSnapshotView } from './ConflictSnapshotView';
export { ConflictWindow } from './ConflictWindow';
export { CorruptedWindow } from './CorruptedWindow';
export { DeleteAccountConfirmationWindow } from './DeleteAccountConfirmationWindow';
export { DeleteAccountInformationWindow } from './DeleteAccountInformationWindow';
export { DeleteAccountRestartWindow } from './DeleteAccountRestartWindow';
export { DeleteAccountWindow } from './DeleteAccountWindow';
export { importProgress, type PendingImport } from './importProgress';
export { MigrationNoticeWindow } from './MigrationNoticeWindow';
export { OldUserPlacements } from './OldUserPlacements';
export { RestoreProgress } from './RestoreProgress';
export { RestoreProgressButton } from './RestoreProgressButton';
export { SoftConversionWindow } from './SoftConversionWindow';
export { SyncPlacements } from './SyncPlacements';
export { UserDelete } from './UserDelete';
