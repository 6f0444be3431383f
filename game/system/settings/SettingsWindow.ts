import type { Node } from '#engine';
import { Messages } from '../../bundles/Messages';
import { waitNoMore } from '../../core/callbacks';
import { column, NARROW_FRAME } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import type { LoadTask } from '../../scenes/windows/WindowComponent';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import type { Persons } from '../../scenes/windows/WindowPersons';
import { onClick } from '../../ui/input/pointers';
import { wrapWithPadding } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { FONTS } from '../../ui/styles/fonts';
import { drawUnderline, generateOnlyText } from '../../ui/text/texts';
import { Avatar } from '../../ui/widgets/Avatar';
import { GridLayout } from '../../ui/widgets/GridLayout';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';
import { isExitAvailable } from '../isExitAvailable';
import { createControlBlock } from './settingsControls';
import { createRowButtons, listRows } from './settingsRows';
import { STYLE } from './settingsStyles';
import { addTestZones } from './testZones';
import { UserPanel } from './UserPanel';

const AVATAR_WAIT_MS = 300;

/** The player's menu. */
export class SettingsWindow extends TurningWindow {
  userContent?: UserPanel;
  buttonsLayout?: GridLayout;

  static IsRestoreAvailable(): boolean {
    return connector.platform.oneOf(connector.IOS, connector.MACOS);
  }

  static IsExitButtonAvailable(): boolean {
    return isExitAvailable();
  }

  override listBundles(): string[] {
    const names = ['settings_window'];
    if (!connector.info.isNative) names.push('social_buttons');
    if (vandrel.rewardedPromoTracker?.isActive()) names.push('crosspromo');
    return names;
  }

  override getLoadingTasks(): LoadTask[] {
    return [
      (done) =>
        Avatar.preload(
          vandrel.settings.getAvatar(),
          waitNoMore(AVATAR_WAIT_MS, () => done()),
        ),
    ];
  }

  override getPerson(): Persons | undefined {
    return STYLE.person;
  }

  override onWindowLoaded(): void {
    super.onWindowLoaded({
      title: Messages.get('SettingsWindow.title'),
      name: 'settingswindow',
      content: this.createContent(),
      contentPadding: STYLE.contentPadding,
      styles: NARROW_FRAME,
    });
    this.setLocalZOrder(WindowComponent.WINDOWS_ZORDER + 3);
  }

  closeWindow(): void {
    if (!this.closed) this.close();
  }

  isRestoreInButtons(): boolean {
    return true;
  }

  protected createContent(): Node {
    const closeWindow = this.createListener(() => this.closeWindow());
    const rows = listRows(SettingsWindow.IsRestoreAvailable() && this.isRestoreInButtons());
    const grid = {
      columns: vandrel.resolution.isVertical() ? 1 : 2,
      margin: STYLE.grid.margin,
      centerLastRow: true,
    };
    this.userContent = new UserPanel(closeWindow);
    this.buttonsLayout = rows.length ? new GridLayout(createRowButtons(rows, closeWindow), grid) : undefined;
    const controls = createControlBlock(closeWindow, SettingsWindow.IsExitButtonAvailable());
    const content = column([this.userContent, this.buttonsLayout, controls, createFooter()], {
      margin: STYLE.margin,
    });
    if (connector.info.isMobile) content.setScale(forMode(STYLE.mobile.scale));
    addTestZones(content, closeWindow);
    return content;
  }
}

function createFooter(): Node {
  const version = createNote(`v${vandrel.config.version}`, STYLE.button.width);
  return column([version, createPromotionLine()], { margin: STYLE.promoText.margin });
}

/** For a player whom another game has sent here with tasks: the way back to it. */
function createPromotionLine(): Node | undefined {
  const { rewardedPromoTracker, crossPromo } = vandrel;
  if (!rewardedPromoTracker?.isActive()) return undefined;
  const { promotion } = rewardedPromoTracker;
  const { width, underlineDy } = STYLE.promoText;
  const text = createNote(
    Messages.get('RewardedPromoTracker.link', { name: promotion.getSourceName() }),
    forMode(width),
  );
  if (!crossPromo.isAvailable()) return text;
  const link = wrapWithPadding(text, 0);
  link.addChild(drawUnderline(text, { x: text.x, y: underlineDy }));
  onClick(link, () => {
    const source = crossPromo.createPromotion(promotion.sourceId);
    if (source) connector.externalURL.open(source.link);
  });
  return link;
}

function createNote(text: string, width: number): LabelTTF {
  const note = generateOnlyText(text, FONTS.SETTINGS_WINDOW_VERSION_TEXT);
  note.fitTo(width);
  note.setOpacity(STYLE.textOpacity);
  return note;
}
