export { ConsoleStream } from './ConsoleStream';
export { ErrorHandler, type RestartRequest } from './ErrorHandler';
export { HtmlRestartWindow, type RestartDialogOptions } from './HtmlRestartWindow';
export { PageSession } from './PageSession';
export { type ConfigTable, RemoteConfig } from './RemoteConfig';
export { RestClient, type RestFailure, type RestOptions } from './RestClient';
