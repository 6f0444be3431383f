import { type Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { Messages } from '../../bundles/Messages';
import { addEntries } from '../../core/addEntry';
import { vandrelEvents } from '../../core/vandrelEvents';
import { createTableView, ScrollTable, type TableRow } from '../../hud/tables';
import { Spine } from '../../media/Spine';
import { CENTER } from '../../scenes/components/alignments';
import { CloseRoundButton } from '../../scenes/windows/closeButtons';
import { getEnlargement } from '../../scenes/windows/enlargement';
import { TurningWindow } from '../../scenes/windows/TurningWindow';
import { createScale9Sprite, Scale9Rect } from '../../ui/images';
import { fitToBox } from '../../ui/layout/fitting';
import { forMode } from '../../ui/layout/forMode';
import { SCROLLS } from '../../ui/scroll/directions';
import { COLORS } from '../../ui/styles/colors';
import { DECORATORS } from '../../ui/styles/decorators';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { generateOnlyText } from '../../ui/text/texts';
import { Button } from '../../ui/widgets/Button';
import { vandrel } from '../../vandrel';
import {
  canAskForLeaders,
  getLeagueId,
  LEVELS_BORDERS,
  type Leader,
  listTop,
  readLeaders,
  TOP_LIMIT,
} from './leaders';

declare module '../../ui/styles/fonts' {
  interface Fonts {
    LEADERS_MAIN_TITLE_TEXT: FontStyle;
    LEADERS_TIMER_TEXT: FontStyle;
  }
}

const LEADERS_STROKE = DECORATORS.LIGHT_TEXT_STROKE;
const LEADERS_SHADOW = DECORATORS.LIGHT_TEXT_SHADOW;
const LEADERS_TEXT = { color: COLORS.LIGHT_TEXT_COLOR, stroke: LEADERS_STROKE, shadow: LEADERS_SHADOW };

addEntries(DECORATORS, { LEADERS_STROKE, LEADERS_SHADOW });
addEntries(FONTS, {
  LEADERS_MAIN_TITLE_TEXT: { ...LEADERS_TEXT, size: 56 },
  LEADERS_TIMER_TEXT: { ...LEADERS_TEXT, size: 40 },
});

const STYLE = defineStyles('LeaguesWindow', {
  closeButton: { scale: [0.9, 1, 1] },
  wideMobileScale: 1.1,
  horizontalWindow: { windowShowUpAnimation: null },
  verticalWindow: { windowShowUpAnimation: null },
});

const REPLY_DELAY_MS = 300;
/** Taps that come faster build one table. */
const REBUILD_DELAY_MS = 10;

/** The leaders of all leagues, one league at a time. */
export class LeaguesWindow extends TurningWindow<[options?: { fromTop?: boolean }]> {
  static readonly TOP_LIMIT = TOP_LIMIT;

  currentLeague!: number;
  leaguesLeaders!: Leader[][];
  /** Stays set when the request fails: there is nothing to leaf through. */
  loading!: boolean;
  private isWaiting?: boolean;
  /** Who is new in a league is its last, and first sees who leads. */
  private fromTop = false;
  private board!: Spine;
  private arrows!: { left: Node; right: Node };

  override listBundles(): string[] {
    return ['leaders_window', 'leagues', 'table'];
  }

  override onWindowLoaded({ fromTop = false } = {}): void {
    this.fromTop = fromTop;
    vandrel.metrics.logEvent(vandrelEvents.LEADERS_WINDOW_OPEN);
    this.currentLeague = vandrel.leagues!.league;
    this.leaguesLeaders = [];
    this.loading = true;
    super.onWindowLoaded({
      name: 'LeaguesWindow',
      content: this.createContent(),
      noBackground: true,
      closeButton: !this.board.hasSlot('slot_close'),
      closeByHardwareBackButton: true,
      notCloseByTouchInShadow: true,
      styles: vandrel.resolution.isHorizontal() ? STYLE.horizontalWindow : STYLE.verticalWindow,
    });
    this.addCleaner(() => this.stopWaiting());
    if (canAskForLeaders()) this.loadLeaders();
  }

  protected createContent(): Node {
    const { jsons } = bundles.leaders_window!;
    const { resolution } = vandrel;
    const upright = resolution.isVertical() ? jsons.leader_board_vertical : undefined;
    this.board = new Spine((upright ?? jsons.leader_board)!);
    if (this.board.hasAnimation('open')) this.board.setAnimationAndIdleAfter('open', 'idle');
    else this.board.setAnimation(0, 'idle', true);
    const ownScale = connector.info.isMobile && resolution.isHorizontal() ? STYLE.wideMobileScale : 1;
    // A window enlarges only what has its own frame. What does not fit then, it shrinks again.
    this.board.setScale(ownScale * getEnlargement());
    if (this.board.hasSlot('slot_close')) this.createCross();
    if (this.board.hasSlot('slot_board_bg')) this.createBoardGround();
    this.arrows = {
      left: this.fill('slot_arrow_left', () => this.createArrow(-1)),
      right: this.fill('slot_arrow_right', () => this.createArrow(1)),
    };
    this.updateHead();
    this.updateTable();
    return this.board;
  }

  private createCross(): void {
    const cross = new CloseRoundButton({ onClicked: () => this.close(), styles: false });
    this.fill('slot_close', () => cross).setScale(forMode(STYLE.closeButton.scale));
  }

  private createBoardGround(): void {
    this.fill('slot_board_bg', (slot) => {
      const ground = createScale9Sprite(
        bundles.leaders_window!.frames.mission_board_bg_png!,
        Scale9Rect.TwoPixelXY,
      );
      ground.setContentSize(slot.getContentSize());
      slot.setLocalZOrder(-1);
      return ground;
    });
  }

  private createArrow(step: -1 | 1): Node {
    const { league_arrow_png, league_arrow_on_png } = bundles.ui!.frames;
    const arrow = new Button({
      type: { button_png: league_arrow_png, button_on_png: league_arrow_on_png },
      onClicked: () => this.showLeague(this.currentLeague + step),
    });
    arrow.background!.setScale(step, 1);
    arrow.name = step < 0 ? 'previousLeague' : 'nextLeague';
    return arrow;
  }

  private loadLeaders(): void {
    this.isWaiting = true;
    vandrel.loading.show();
    const onReply = (reply?: unknown) => {
      this.stopWaiting();
      if (!reply) {
        vandrel.notification.create(Messages.get('LeadersLoadFailed'));
        return;
      }
      this.later(REPLY_DELAY_MS, () => {
        this.leaguesLeaders = readLeaders(reply);
        this.loading = false;
        this.updateHead();
        this.updateTable();
      });
    };
    const ids = LEVELS_BORDERS.map((_, league) => getLeagueId(league));
    connector.multi.leagues.get(ids.join(','), this.createListener(onReply));
  }

  private stopWaiting(): void {
    if (this.isWaiting) vandrel.loading.hide();
    this.isWaiting = false;
  }

  private later(delayMs: number, callback: () => void): void {
    const timeout = vandrel.timeouts.setTimeout(() => this.closed || callback(), delayMs);
    this.addCleaner(() => vandrel.timeouts.clearTimeout(timeout));
  }

  private showLeague(league: number): void {
    this.currentLeague = league;
    this.updateHead();
    this.later(REBUILD_DELAY_MS, () => {
      if (league === this.currentLeague) this.updateTable();
    });
  }

  private updateHead(): void {
    const { currentLeague: league, arrows, loading } = this;
    arrows.left.setVisible(!loading && league > 0);
    arrows.right.setVisible(!loading && league < LEVELS_BORDERS.length - 1);
    this.fill('slot_title', ({ width, height }) => {
      const title = generateOnlyText(Messages.get(`League${league}`), FONTS.LEADERS_MAIN_TITLE_TEXT);
      title.fitTo(width, height);
      return title;
    });
    if (this.board.hasSlot('slot_badge')) this.fill('slot_badge', (slot) => this.createBadge(slot));
  }

  private createBadge(slot: Node): Node {
    const badge = new Sprite(bundles.leagues!.frames[`league_badge_${this.currentLeague}`]);
    fitToBox(badge, slot.getContentSize());
    return badge;
  }

  getTop(): Leader[] {
    const { user, leagues } = vandrel;
    const { id = '', name, avatar } = user.getPlayerInfo();
    const player = { id, name, avatar, rating: user.getVirtualLevel(), league: leagues!.league, you: true };
    return listTop(this.leaguesLeaders[this.currentLeague] ?? [], this.currentLeague, player);
  }

  private updateTable(): void {
    const top = this.getTop();
    // Before the server has answered the player would be the first, and lose the medal a moment later.
    const hasPlaces = top.some(({ you }) => !you);
    const rows = top.map(
      ({ id, rating, name, avatar, you }, index): TableRow => ({
        id,
        score: rating,
        weight: -index,
        pinned: you,
        data: { name, avatar, place: hasPlaces ? index + 1 : undefined, notInTop: !hasPlaces, player: you },
      }),
    );
    this.fill('slot_table', ({ width, height }) =>
      createTableView(new ScrollTable({ getData: () => rows }), {
        id: 'LeaguesWindow',
        height,
        rowOptions: { width, prizes: false, scoreTooltip: 'LeaguesWindow.tooltip.level' },
        scroll: this.fromTop || !rows.some(({ pinned }) => pinned) ? SCROLLS.UPPER_LEFT : undefined,
      }),
    );
  }

  /** In place of what the slot holds. */
  private fill(name: string, create: (slot: Node) => Node): Node {
    const slot = this.board.getSlot(name)!;
    slot.removeAllChildren();
    const content = create(slot);
    slot.addChild(content);
    content.setAlignment(CENTER);
    return content;
  }
}
