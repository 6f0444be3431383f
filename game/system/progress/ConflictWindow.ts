import type { Snapshot } from '#connector';
import type { Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { vandrelEvents } from '../../core/vandrelEvents';
import { Transition } from '../../scenes/stage/Transition';
import { column, row } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { vandrel } from '../../vandrel';
import { ConflictSnapshotView } from './ConflictSnapshotView';
import { getBetters, getHeader } from './conflictHeader';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    CONFLICT_WINDOW_TEXT: FontStyle;
  }
}

addEntries(FONTS, { CONFLICT_WINDOW_TEXT: { name: 'nostroke', size: 40, color: COLORS.DARK_TEXT_COLOR } });

const STYLE = defineStyles('ConflictWindow', {
  margin: 30,
  // An upright screen has no room beside the cards: the window would shrink until nothing could be read.
  textWidth: [860, 900, 900],
  views: { margin: [20, 100, 100], side: [0, 50, 50], top: 30 },
  replacedOpacity: 185,
  button: { width: 400, height: 120 },
});

export interface ConflictOptions {
  localSnapshot?: Snapshot;
  remoteSnapshot?: Snapshot;
  /** When the window closes. */
  callback?(): void;
}

/** Shows the device's progress beside the one that is about to replace it. */
export class ConflictWindow extends TurningWindow<[ConflictOptions]> {
  static readonly getHeader = getHeader;
  static readonly getBetters = getBetters;

  constructor(readonly options: ConflictOptions) {
    super(options);
    vandrel.metrics.logEvent(vandrelEvents.SYSTEM.SYNC_CONFLICT_WINDOW);
    // The curtain may be closed.
    this.setLocalZOrder(Transition.ZORDER + 1);
    this._setGlobalZOrder(true);
  }

  override listBundles(): string[] {
    return ['conflict_window'];
  }

  override getPerson(): Persons {
    return 'hero';
  }

  override onWindowLoaded(): void {
    super.onWindowLoaded({
      name: 'conflictwindow',
      title: Messages.get('ConflictWindow.Title'),
      content: this.createContent(),
      closeButton: false,
      button: { text: Messages.get('ConflictWindow.UpdateNow'), ...STYLE.button },
    });
  }

  protected createContent(): Node {
    const local = getHeader(this.options.localSnapshot);
    const remote = getHeader(this.options.remoteSnapshot);
    const views = [
      new ConflictSnapshotView(local, { local: true, betters: getBetters(local, remote) }),
      new ConflictSnapshotView(remote, { remote: true, betters: getBetters(remote, local) }),
    ];
    // Pale is what goes away. Its numbers can still be read.
    views[0]!.fade(STYLE.replacedOpacity);
    const text = createBalancedText(
      Messages.get('ConflictWindow.YouHaveSavedGame'),
      FONTS.CONFLICT_WINDOW_TEXT,
      forMode(STYLE.textWidth),
    );
    const { margin, side, top } = STYLE.views;
    const sideBySide = row(views, { margin, padding: { x: forMode(side), top } });
    return column([sideBySide, text], { margin: STYLE.margin });
  }

  override onClose(): void {
    vandrel.forces.closeRunningForce();
    this.options.callback?.();
  }
}
