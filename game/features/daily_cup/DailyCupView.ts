import { Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import type { Next } from '../../core/ActionPlayer';
import { addEntries } from '../../core/addEntry';
import { createTableView } from '../../hud/tables';
import { ComponentMap } from '../../media/ComponentMap';
import { CENTER } from '../../scenes/components/alignments';
import { windowStep } from '../../scenes/focus/windowStep';
import { column, row } from '../../scenes/windows/parts';
import { GuideWindow } from '../../system/prompts/GuideWindow';
import { applyHover, onClick } from '../../ui/input/pointers';
import { fitToBox, VERTICAL } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';
import { HelpButton } from '../../ui/widgets/HelpButton';
import { HidingComponent } from '../../ui/widgets/HidingComponent';
import type { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import type { Cup } from './Cup';
import { CupTableView } from './CupTableView';
import { CupTimer, createNotice } from './CupTimer';
import { DailyCupLeadersWindow } from './DailyCupLeadersWindow';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    DAILY_CUP_TITLE_TEXT: FontStyle;
  }
}

declare module '../../scenes/focus/HudControls' {
  interface Controls {
    dailyCupButtons: true;
  }
}

addEntries(FONTS, {
  DAILY_CUP_TITLE_TEXT: { size: 60, color: COLORS.WHITE, stroke: DECORATORS.IMAGE_FONT_STROKE },
});

const STYLE = defineStyles('DailyCupView', {
  /** Of the table, by layout: upright, square, wide. */
  height: [1040, 640, 640],
  rowWidth: 860,
  margin: 8,
  title: {
    width: 480,
    height: 84,
    position: { x: { align: 'center' }, y: { align: 'center', dy: -36 } } as const,
  },
  buttons: { margin: 60, padding: { top: 20 } },
  playButton: { width: 300, height: 125 },
  leadersButton: { width: 100, height: 100 },
  notice: { width: 480, height: 120 },
  widthShare: 0.95,
  /** Upright the top bar takes its part. */
  heightShare: [0.82, 0.9, 0.9],
  position: { x: { align: 'center' }, y: { align: 'center', dy: -30 } } as const,
});

/** All that the cup's scene shows: title, time, standings and buttons. */
export class DailyCupView extends Node {
  private readonly timer: CupTimer;
  private readonly playButton: Button;
  private readonly notice = createNotice(Messages.get('InternetConnectionError'), STYLE.notice);
  private readonly table: CupTableView;
  private readonly content: Layout;
  private isPressRunning = false;

  constructor(private readonly cup: Cup) {
    super();
    this.timer = new CupTimer({ timeLeft: cup.getTimeLeft(), text: Messages.get('Cups.daily.finished') });
    this.playButton = new Button({
      ...STYLE.playButton,
      text: Messages.get('Play'),
      onClicked: () => this.onPlay(),
    });
    this.table = new CupTableView(cup, () => this.createTable());
    this.content = column([createTitle(), this.timer, this.table, this.createButtons()], {
      margin: STYLE.margin,
    });
    this.setAnchorPoint(0.5, 0.5);
    for (const node of [this.content, this.notice]) this.addChild(node);
    this.arrange();
    this.showState();
    cup.on('update', () => this.showState(), this);
    // Like the rules, the prize has no ground of its own.
    cup.on('prizeWindow', (isOpen) => this.setVisible(!isOpen), this);
    cup.reload();
  }

  override onEnter(): void {
    this.onResize();
    super.onEnter();
  }

  private arrange(): void {
    this.setContentSize(this.content.getContentSize());
    for (const node of [this.content, this.notice]) node.setAlignment(CENTER);
  }

  onResize(): void {
    if (this.table.turn()) {
      this.content.reshape();
      this.arrange();
    }
    const { width, height } = vandrel.resolution.getSceneSize();
    fitToBox(this, { width: STYLE.widthShare * width, height: forMode(STYLE.heightShare) * height });
    this.setAlignment(STYLE.position);
  }

  /** The rules have no ground of their own, and could not be read over the table. */
  showRules(done: Next): void {
    this.setVisible(false);
    const open = () => new GuideWindow({ name: 'DailyCupRulesWindow', bundle: bundles.dailycupruleswindow });
    windowStep(open)(() => {
      this.setVisible(true);
      done();
    });
  }

  private createTable(): Node {
    const { frames } = bundles.daily_cup!;
    return createTableView(this.cup.table, {
      id: this.cup.type,
      bg: frames.table_bg_png,
      height: forMode(STYLE.height),
      innerPadding: 16,
      rowOptions: { dataIcon: frames.dailycup_star_png, width: STYLE.rowWidth },
    });
  }

  private createButtons(): Node {
    const { focusManager } = vandrel;
    const help = new HelpButton({
      type: IMAGES.help_button_light,
      callback: () =>
        focusManager.display({ focus: 'DailyCupRulesWindow', action: (next) => this.showRules(next) }),
    });
    const leaders = new Sprite(bundles.daily_cup!.frames.daily_cup_leaders_icon_png);
    leaders.name = 'leaders';
    fitToBox(leaders, STYLE.leadersButton);
    onClick(leaders, () =>
      focusManager.showWindow({ focus: 'DailyCupLeadersWindow' }, () => new DailyCupLeadersWindow()),
    );
    applyHover(leaders);
    // As wide as the other side, so that the play button stands in the middle.
    const helpBox = row([help], { dimensions: STYLE.leadersButton });
    const buttons = row([helpBox, this.playButton, leaders], STYLE.buttons);

    const holder = new Node();
    holder.addChild(buttons);
    ComponentMap.attach(holder, new HidingComponent({ direction: VERTICAL, control: 'dailyCupButtons' }));
    return holder;
  }

  private showState(): void {
    const { cup, playButton, timer } = this;
    if (this.isPressRunning) return;
    if (cup.isRunning()) timer.showTimer(cup.getTimeLeft());
    else timer.showText();
    const isOver = cup.isActive() && cup.isFinished();
    if (cup.getReward()) playButton.setString(Messages.get('Claim'));
    else playButton.setString(isOver ? Messages.get('Next') : Messages.get('Play'));
    if (cup.hasConnection() && (cup.isRunning() || isOver)) playButton.enable();
    else playButton.disable();
    this.notice.setVisible(!cup.hasConnection());
  }

  private onPlay(): void {
    const { cup } = this;
    if (this.isPressRunning) return;
    const act = (next: Next) => {
      this.isPressRunning = true;
      if (cup.isRunning()) cup.wantsToPlay(next);
      else if (cup.getReward()) cup.receiveReward(next);
      else {
        if (cup.isActive() && cup.isFinished()) cup.next();
        next();
      }
    };
    // The scene may have given way to a level by then.
    const showAgain = this.createListener(() => {
      this.isPressRunning = false;
      this.showState();
    });
    const finish = (next: Next) => {
      next();
      showAgain();
    };
    vandrel.focusManager.display({ focus: 'PlayDailyCup', actions: [act, finish] });
  }
}

function createTitle(): Node {
  const { width, height, position } = STYLE.title;
  const plate = new Sprite(bundles.daily_cup!.frames.daily_cup_title_png);
  const text = generateOnlyText(Messages.get('Cups.daily.title'), FONTS.DAILY_CUP_TITLE_TEXT);
  text.fitTo(width, height);
  plate.addChild(text);
  text.setAlignment(position);
  return plate;
}
