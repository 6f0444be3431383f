/*
 * Supplies the texts of a tester's error window and handles its buttons. The property source
 * resolves the debug info from the prefab's arguments and cuts a short excerpt from it, while the
 * controller reads the uncut text from the source on its own node. That full text goes to the
 * clipboard, alone or behind a snapshot id, or to the investigator service as a case. Both
 * components are registered together, because the controller cannot work without the source.
 */
import {
  ComponentMap,
  ComponentUtils,
  copyToClipboard,
  Prefab,
  PrefabBuilder,
  RestClient,
  ScriptComponent,
  type UI,
  vandrel,
} from '#game';

const LOG_LINES = 5;
const LINE_LENGTH = 100;
const BLAME_TIMEOUT_MS = 15000;

/** Debug tooling that a build may bring. */
const findSnapshots = () =>
  (vandrel as { snapshots?: { create(done: (id: string) => void): void } }).snapshots;

/** The texts of the window that shows a tester what went wrong. */
export class ErrorWindowPropertySource extends ScriptComponent<{ args: unknown }> {
  static readonly LOG_LINES = LOG_LINES;
  static readonly LINE_LENGTH = LINE_LENGTH;

  getDebugInfo(): string {
    // Arguments without a first element or without debug info give an empty text, so callers can
    // split or copy the result unchecked.
    const args = PrefabBuilder.resolveProperty<[{ debugInfo?: string }?]>(this.options.args, this.context);
    return args[0]?.debugInfo ?? '';
  }

  getLogText(): string {
    // A cut line is 103 characters long with its dots, so lines of up to 102 stay whole: cutting
    // them would save nothing.
    const cut = (line: string) => (line.length > LINE_LENGTH + 2 ? `${line.slice(0, LINE_LENGTH)}...` : line);
    const lines = this.getDebugInfo().split('\n');
    // An app's report begins with the last lines of its console, which would fill the window.
    const start = Math.max(
      0,
      lines.findIndex((line) => line.startsWith('Message: ')),
    );
    return lines
      .slice(start, start + LOG_LINES)
      .map(cut)
      .join('\n');
  }

  hasSnapshots(): boolean {
    return findSnapshots() !== undefined;
  }

  hasInvestigator(): boolean {
    return Boolean(vandrel.config.investigatorApiURL);
  }
}

class ErrorWindowController extends ScriptComponent {
  declare blameButton?: UI.Button;

  override onReady(): void {
    this.blameButton = ComponentUtils.findChildByName(this.node, 'blameButton') as UI.Button | undefined;
  }

  private get debugInfo(): string {
    return ComponentMap.get(this.node, ErrorWindowPropertySource)!.getDebugInfo();
  }

  onReportClicked(): void {
    copyToClipboard(this.debugInfo, () => vandrel.notification.create('Copied to clipboard'));
  }

  onSnapshotClicked(): void {
    // Needs hasSnapshots() to be true, as the tooling is taken for granted here.
    findSnapshots()!.create((id) => {
      copyToClipboard(`snapshot: ${id}\n${this.debugInfo}`, () => {
        vandrel.notification.create('Copied snapshot & error to clipboard');
      });
    });
  }

  onBlameClicked(): void {
    const { name, version, investigatorApiURL } = vandrel.config;
    const error = { stacktrace: this.debugInfo, source: connector.info.source, version };
    const input = { userId: connector.platform.getUserID(), error };
    const bugCase = { kind: 'bug', project: name, source: 'errorwindow', channel: name, input };
    const notify = (text: string) => vandrel.notification.create(`Blame${text}`);
    // Disabled before the request, so that a second click cannot post the same case. A failure
    // enables it again; after a success it stays disabled.
    this.blameButton?.disable();
    RestClient.post(
      `${investigatorApiURL}/cases`,
      bugCase,
      ({ id, duplicate }: { id: string; duplicate?: boolean }) => {
        const state = duplicate ? 'already queued' : 'queued';
        notify(
          `: case #${id} ${state} - if a commit is found, its author gets a message in the "${name}" chat`,
        );
      },
      ({ error: reason, errorMessage }: { error?: string; errorMessage?: string }) => {
        this.blameButton?.enable();
        notify(` failed: ${reason ?? errorMessage ?? 'no response from the investigator'}`);
      },
      { timeout: BLAME_TIMEOUT_MS, ignoreNoRest: true },
    );
  }
}

const components = { ErrorWindowPropertySource, ErrorWindowController };

export const install = () => Prefab.register(components);
export const uninstall = () => Prefab.unregister(components);
