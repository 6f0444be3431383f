/*
 * Builds the board of a race by putting content into the named slots of a Spine. The constructor
 * takes the design first and the board second, because the table, head and timer steps all go
 * through `fill`, which looks its slots up in that board. What is shown depends on the mission:
 * without a running competition there is no table, and after the end a finished text replaces the
 * clock and the button only closes the window. The view is built once from the state at that
 * moment.
 */
import { color, Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { isMergeGame } from '../../core/gameType';
import { createTableView, DefaultTableStyles, type TableOptions, type TableStyles } from '../../hud/tables';
import { CountDown } from '../../hud/timers/CountDown';
import { CountDownView } from '../../hud/timers/CountDownView';
import { Level } from '../../levels/model/Level';
import { Spine } from '../../media/Spine';
import { CENTER } from '../../scenes/components/alignments';
import { CloseRoundButton } from '../../scenes/windows/closeButtons';
import { getEnlargement } from '../../scenes/windows/enlargement';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { VERTICAL } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import type { ScrollView } from '../../ui/scroll/ScrollView';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';
import { HelpButton } from '../../ui/widgets/HelpButton';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import { MissionRowView } from './MissionRowView';
import type { MissionWindow, TableRowIcon } from './MissionWindow';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    MISSION_MAIN_TITLE_TEXT: FontStyle;
    MISSION_TIMER_TEXT: FontStyle;
  }
}

addEntries(FONTS, {
  MISSION_MAIN_TITLE_TEXT: {
    size: 90,
    color: color(255, 234, 0),
    stroke: DECORATORS.IMAGE_FONT_STROKE,
    shadow: DECORATORS.LIGHT_TEXT_SHADOW,
  },
  MISSION_TIMER_TEXT: { size: 42, name: 'nostroke', color: color(255, 220, 132) },
});

const STYLE = defineStyles('MissionView', {
  margin: 30,
  table: { margin: -2, innerPadding: { x: 0, y: 0 } } as Partial<TableStyles>,
  button: { width: 300, height: 80, red: false },
  helpButton: { scale: 0.85 },
  closeButton: { scale: [0.7, 1, 1] },
});

/**
 * Enlarges the board on mobile devices in horizontal layout only.
 */
const WIDE_MOBILE_SCALE = 1.1;

export interface MissionDesign {
  style: typeof STYLE;
  fonts: Record<'title' | 'timer', FontStyle>;
  /**
   * The class that the table makes its rows from.
   */
  Row: TableOptions['rowConstructor'];
}

/** A board with title, time and the table of a race, and a button under it. */
export class MissionView extends Node {
  /** A subclass gives its own measures, fonts and rows here. */
  static getDesign(): MissionDesign {
    const fonts = { title: FONTS.MISSION_MAIN_TITLE_TEXT, timer: FONTS.MISSION_TIMER_TEXT };
    return { style: STYLE, fonts, Row: MissionRowView };
  }

  private readonly design: MissionDesign;
  readonly backgroundSpine: Spine;
  /**
   * Both are set in `createHead`, during construction. `declare` states their type without
   * creating a field.
   */
  declare helpButton: HelpButton;
  declare titleSlot: Node;
  /**
   * Stays undefined when the mission has no running competition with a table.
   */
  tableView?: ScrollView;
  /**
   * Stays undefined on a board without a `slot_close`.
   */
  tableCloseButton?: CloseRoundButton;

  constructor(
    readonly window: MissionWindow,
    private readonly rowIcon: TableRowIcon,
  ) {
    super();
    // `new.target` is the class that was actually constructed, so a subclass's static `getDesign`
    // is used from the first step on.
    this.design = new.target.getDesign();
    this.setAnchorPoint(0.5, 0.5);
    this.backgroundSpine = this.createBoard();
    this.createTable();
    this.createHead();
    this.createTimer();
    const content = new Layout([this.backgroundSpine, this.createButton()], {
      direction: VERTICAL,
      margin: this.design.style.margin,
    });
    // Takes the size of board and button together, so that centring the content below makes it
    // fill this node exactly.
    this.setContentSize(content.getContentSize());
    this.addChild(content);
    content.setAlignment(CENTER);
    // A window enlarges only what has its own frame. What does not fit then, it shrinks again.
    this.setScale(getEnlargement());
  }

  private createBoard(): Spine {
    const { bundleName, mission } = this.window;
    const { jsons } = bundles[bundleName]!;
    const isUpright = vandrel.resolution.isVertical();
    // A bundle need not have an upright board; the common one then serves upright as well.
    const hasUpright = isUpright && Object.keys(jsons).includes('mission_board_vertical');
    const board = new Spine((hasUpright ? jsons.mission_board_vertical : jsons.mission_board)!);
    // The opening animation is optional too. Without it the board goes straight into its idle
    // loop.
    if (board.hasAnimation('open')) board.setAnimationAndIdleAfter('open', 'idle');
    else board.setAnimation(0, 'idle', true);
    // The mission's name doubles as a skin name. A board without such a skin keeps its default.
    if (board.hasSkin(mission.name)) board.setSkin(mission.name);
    if (connector.info.isMobile && vandrel.resolution.isHorizontal()) board.setScale(WIDE_MOBILE_SCALE);
    return board;
  }

  createTable(): void {
    const { mission, options } = this.window;
    const table = mission.runningCompetition?.table;
    if (!table) return;
    const { icon: dataIcon, animation: dataIconAnimation, effect: dataIconAnimationEffect } = this.rowIcon;
    const { scoreTooltip } = options;
    // The slot sets the measures: its height goes to the table and its width to the rows. The
    // design's table styles override the defaults key by key.
    this.tableView = this.fill('slot_table', ({ width, height }) =>
      createTableView(table, {
        id: mission.type,
        height,
        styles: { ...DefaultTableStyles, ...this.design.style.table },
        rowConstructor: this.design.Row,
        rowOptions: { width, dataIcon, dataIconAnimation, dataIconAnimationEffect, scoreTooltip, mission },
      }),
    );
  }

  private createHead(): void {
    const { window } = this;
    const { mission, options } = window;
    const { style, fonts } = this.design;
    const title = options.title ?? Messages.get(`Missions.${mission.name}.Title`);
    // `fill` returns the label, which it has just added to the slot, so the label's parent is the
    // slot itself.
    this.titleSlot = this.fill('slot_title', (slot) => createText(title, fonts.title, slot)).parent!;
    // Looks `showRules` up at the click, so that an override in a subclass is used.
    const callback = () => this.showRules();
    this.helpButton = this.fill(
      'slot_help',
      () => new HelpButton({ type: IMAGES.help_button_transparent, callback }),
    );
    this.helpButton.name = 'helpButton';
    this.helpButton.setScale(style.helpButton.scale);
    // Ends the method on boards without this slot. Anything that every board needs must be added
    // above.
    if (!this.backgroundSpine.hasSlot('slot_close')) return;
    const onClicked = () => window.close();
    this.tableCloseButton = this.fill('slot_close', () => new CloseRoundButton({ onClicked, styles: false }));
    this.tableCloseButton.name = 'closeButton';
    this.tableCloseButton.setScale(forMode(style.closeButton.scale));
  }

  protected showRules(): void {
    vandrel.GuideWindow.createMissionRulesWindow(this.window.mission);
  }

  /** Undefined after the end. */
  protected getTimeLeft(): number | undefined {
    const { mission } = this.window;
    return mission.isRunning() ? mission.getTimeLeft() : undefined;
  }

  private createTimer(): void {
    const { frames } = bundles.timer!;
    // Only the plate is optional. `slot_timer` and `slot_clock` are filled without a check, so a
    // board has to have them.
    if (this.backgroundSpine.hasSlot('slot_timer_bg')) {
      this.fill('slot_timer_bg', (slot) => {
        const plate = createScale9Sprite(frames.timer_bg_png!, Scale9Rect.TwoPixelXY);
        plate.setContentSize(slot.getContentSize());
        return plate;
      });
    }
    this.fill('slot_timer', (slot) => this.createTime(slot));
    this.fill('slot_clock', () => new Sprite(frames.timer_png));
  }

  private createTime(slot: Node): Node {
    const { window } = this;
    const font = this.design.fonts.timer;
    // Undefined gives the finished text. A time of 0 goes to the view as it is, without a
    // `CountDown`; a time of 90 starts one that closes the window when it runs out.
    const timeLeft = this.getTimeLeft();
    if (timeLeft === undefined)
      return createText(window.options.finishedText ?? Messages.get('Missions.windowFinished'), font, slot);
    // A mission that ends only by hand has no time left, and its clock stands still.
    const countDown = timeLeft && new CountDown(timeLeft, { onFinish: () => window.close() });
    return new CountDownView(countDown, { font, dimensions: slot.getContentSize() });
  }

  createButton(): Button | undefined {
    const { window } = this;
    const { mission } = window;
    const { width, height, red } = this.design.style.button;
    // Checked before the game type, so a merge game has no button during the race but does get one
    // after it. With or without a prize, the button just closes the window; only its text differs.
    if (!mission.isRunning()) {
      const text = mission.getPrize() ? Messages.get('ClaimPrize.Button.text') : Messages.get('Close');
      return new Button({ width, height, text, type: IMAGES.button_blue, onClicked: () => window.close() });
    }
    if (isMergeGame()) return undefined;
    // The window closes first, then the focus manager gets the request to play a level.
    const onClicked = () => {
      window.close();
      vandrel.focusManager.distract({
        focus: 'MissionPlayButtonPressed',
        action: (next) => Level.WantsToPlay(next),
      });
    };
    const type = red ? IMAGES.button_red : IMAGES.button_green;
    return new Button({ width, height, type, text: Messages.get('Play').toUpperCase(), onClicked });
  }

  /**
   * The slot must exist: a missing one is not caught here and fails in `addChild`, if not already
   * in `create`. `create` gets the slot so that it can fit its content to the size. The content is
   * added before it is aligned, so that it is centred in the slot.
   */
  protected fill<Content extends Node>(name: string, create: (slot: Node) => Content): Content {
    const slot = this.backgroundSpine.getSlot(name)!;
    const content = create(slot);
    slot.addChild(content);
    content.setAlignment(CENTER);
    return content;
  }
}

/**
 * Takes only the measures of the node it is given; adding the label to a parent is left to the
 * caller.
 */
function createText(text: string, font: FontStyle, { width, height }: Node): Node {
  const label = generateOnlyText(text, font);
  label.fitTo(width, height);
  return label;
}
