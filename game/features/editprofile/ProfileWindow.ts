import { Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { column, NARROW_FRAME, row } from '../../scenes/windows/parts';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import { listAvatarFrames } from '../../ui/avatarFrames';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { applyHover, onClick } from '../../ui/input/pointers';
import { forMode } from '../../ui/layout/forMode';
import { DIR_VERTICAL, SCROLLS } from '../../ui/scroll/directions';
import { ScrollView } from '../../ui/scroll/ScrollView';
import { COLORS } from '../../ui/styles/colors';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Avatar } from '../../ui/widgets/Avatar';
import { Button, matchLabels } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';
import { GridLayout } from '../../ui/widgets/GridLayout';
import type { LabelTTF } from '../../ui/widgets/LabelTTF';
import { vandrel } from '../../vandrel';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    PROFILE_WINDOW_NICKNAME_GENERATOR_NICKNAME_TEXT: FontStyle;
    PROFILE_WINDOW_NICKNAME_GENERATOR_PREFIX_TEXT: FontStyle;
    PROFILE_WINDOW_AVATAR_PICKER_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  PROFILE_WINDOW_NICKNAME_GENERATOR_NICKNAME_TEXT: { size: 46, name: 'nostroke', color: COLORS.COLOR_BROWN },
  PROFILE_WINDOW_NICKNAME_GENERATOR_PREFIX_TEXT: { size: 42, name: 'nostroke', color: COLORS.COLOR_BROWN },
  PROFILE_WINDOW_AVATAR_PICKER_TEXT: { size: 42, name: 'nostroke', color: COLORS.COLOR_BROWN },
});

const STYLE = defineStyles('ProfileWindow', {
  margin: 30,
  nameGenerator: {
    width: 800,
    prefixWidth: 250,
    margin: 20,
    button: { width: 100, height: 80 },
    height: 104,
    padding: 16,
    /** A panel under name and button, or a line under the name alone. */
    bg: true,
    line: false,
  },
  avatarPicker: {
    margin: 16,
    columns: 4,
    /** Upright there is room for all. Elsewhere half a row shows that more follow. */
    scroll: { width: 780, heights: [756, 470, 470] },
    grid: { margin: { x: 14, y: 8 }, padding: { y: 14 } },
    avatar: { size: { width: 176, height: 176 }, padding: 14 },
    markInset: 26,
  },
  buttonsBox: { margin: 40 },
  button: { width: 320, height: 110 },
});

const getFrames = () => bundles.profile_window!.frames;

/** The player rolls a nickname and picks a picture. Nothing is stored before "Save". */
export class ProfileWindow extends TurningWindow<[]> {
  avatar?: string;
  nickname!: string;
  private choices!: { image: string; widget: Avatar; mark: Node }[];
  private nicknameLabel!: LabelTTF;
  private nicknameWidth!: number;

  /** False where the platform brings the player's own name and picture. */
  static IsSelectionAvailable(): boolean {
    const { OK, VK, OKBRIDGE, MM, FOTOSTRANA, DRAUGIEM, CRAZY, info } = connector;
    return ![OK, VK, OKBRIDGE, MM, FOTOSTRANA, DRAUGIEM, CRAZY].some((source) => source === info.source);
  }

  override listBundles(): string[] {
    return ['profile_window'];
  }

  override onWindowLoaded(): void {
    this.avatar = vandrel.settings.getAvatar();
    this.nickname = vandrel.settings.getNickname();
    super.onWindowLoaded({
      name: 'ProfileWindow',
      title: Messages.get('ProfileWindow.title'),
      content: this.createContent(),
      styles: NARROW_FRAME,
    });
  }

  protected createContent(): Node {
    const parts = [this.createNameGenerator(), this.createAvatarPicker(), this.createChoiceButtons()];
    this.updateView();
    return column(parts, { margin: STYLE.margin });
  }

  private createNameGenerator(): Node {
    const { width, prefixWidth, margin, button, height, padding, bg, line } = STYLE.nameGenerator;
    const prefix = generateOnlyText(
      Messages.get('ProfileWindow.name_generator_text'),
      FONTS.PROFILE_WINDOW_NICKNAME_GENERATOR_PREFIX_TEXT,
    );
    prefix.fitTo(prefixWidth);
    const boxWidth = width - prefix.width - button.width - 2 * margin;
    this.nicknameWidth = boxWidth - padding;
    this.nicknameLabel = generateOnlyText('', FONTS.PROFILE_WINDOW_NICKNAME_GENERATOR_NICKNAME_TEXT);
    this.nicknameLabel.setPosition((boxWidth + padding) / 2, height / 2);

    const panel: Node = bg ? createScale9Sprite(getFrames().nickname_bg!, Scale9Rect.TwoPixelXY) : new Node();
    panel.setAnchorPoint(0.5, 0.5);
    panel.setContentSize(boxWidth + margin + button.width, height);
    panel.addChild(this.nicknameLabel);
    if (line) {
      const underline = createLine(this.nicknameWidth);
      underline.setPosition(this.nicknameLabel.x, padding);
      panel.addChild(underline);
    }
    const content = new Sprite(getFrames().generate_profile_icon);
    const onClicked = () => {
      this.nickname = vandrel.settings.generateName();
      this.updateView();
    };
    const die = new Button({ ...button, type: IMAGES.small_button_blue, content, onClicked });
    die.name = 'generateName';
    die.setPosition(panel.width - padding - button.width / 2, height / 2 - 2);
    panel.addChild(die);
    return row([prefix, panel], { margin });
  }

  private createAvatarPicker(): Node {
    const {
      margin,
      columns,
      scroll: { width, heights },
      grid,
    } = STYLE.avatarPicker;
    const text = generateOnlyText(
      Messages.get('ProfileWindow.avatar_picker_text'),
      FONTS.PROFILE_WINDOW_AVATAR_PICKER_TEXT,
    );
    text.fitTo(width);
    this.choices = listAvatarFrames().map((name) => this.createChoice(name));
    const widgets = this.choices.map(({ widget }) => widget);
    const scroll = new ScrollView(new GridLayout(widgets, { columns, ...grid }), {
      direction: DIR_VERTICAL,
      scrollBarEnabled: false,
      mouseScroll: true,
    });
    scroll.setContentSize(width, forMode(heights));
    scroll.scrollTo(SCROLLS.UPPER_LEFT);
    return column([text, column([createLine(width), scroll, createLine(width)], { margin: 0 })], { margin });
  }

  private createChoice(name: string) {
    const { avatar: look, markInset } = STYLE.avatarPicker;
    const image = `#avatars/${name}.png`;
    const widget = new Avatar(image, {
      ...look,
      useBigImage: true,
      useFrame: false,
      bg: getFrames().avatar_bg,
    });
    widget.name = name;
    const mark = new Sprite(getFrames().avatar_mark);
    mark.setPosition(widget.width - markInset, markInset);
    widget.addChild(mark, 3);
    const choose = () => {
      this.avatar = image;
      this.updateView();
    };
    onClick(widget, choose, { effect: 'profile.window.avatar.select' });
    applyHover(widget);
    return { image, widget, mark };
  }

  private createChoiceButtons(): Node {
    const cancel = { text: Messages.get('Cancel'), type: IMAGES.button_red, onClicked: () => this.close() };
    const save = { text: Messages.get('Save'), type: IMAGES.button_green, onClicked: () => this.save() };
    const buttons = [cancel, save].map((settings) => new Button({ ...STYLE.button, ...settings }));
    matchLabels(buttons);
    return row(buttons, STYLE.buttonsBox);
  }

  /** Compared with what is shown, so that a default is not stored as if it were chosen. */
  private save(): void {
    const { settings } = vandrel;
    if (this.avatar !== settings.getAvatar()) settings.setAvatar(this.avatar);
    if (this.nickname !== settings.getNickname()) settings.setNickname(this.nickname);
    this.close();
  }

  private updateView(): void {
    for (const { image, widget, mark } of this.choices) {
      mark.setVisible(image === this.avatar);
      if (mark.visible) widget.showBg();
      else widget.hideBg();
    }
    this.nicknameLabel.setString(this.nickname);
    this.nicknameLabel.fitTo(this.nicknameWidth);
  }
}

function createLine(width: number): Node {
  const line = createScale9Sprite(getFrames().scroll_border!, Scale9Rect.TwoPixelXY);
  line.setContentSize(width, line.height);
  return line;
}
