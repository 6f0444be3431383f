import { DrawNode, Node } from '#engine';
import { clamp, Layout, UI } from '#game';
import {
  ACCENT,
  Box,
  BUTTON_SIZE,
  COLORS,
  createButton,
  createStrokes,
  createText,
  row,
  S,
} from './panelParts';
import type { ScalePreview } from './ScalePreview';

const STEP_SECONDS = 0.01;
const STEP_BUTTON_WIDTH = 56;
const BAR = { height: 36, inset: 8, track: 8 };

const describe = (time: number, duration: number) => `${time.toFixed(2)} / ${duration.toFixed(2)} s`;

/** Plays, pauses and winds the preview. */
export class PreviewTimeline extends Layout {
  readonly inlineWidth: number;
  readonly stackedWidth: number;
  private readonly duration: number;
  // Drawn, since not every machine has a font with these two signs.
  private readonly playSign = new DrawNode();
  private readonly pauseSign = new DrawNode();
  private readonly time: UI.LabelTTF;
  private readonly controls: Layout;
  private readonly bar = new Node();
  private readonly track: Box;
  private readonly played = new Box(0, BAR.track, ACCENT);
  private readonly knob: Box;

  constructor(private readonly preview: ScalePreview) {
    super(null, { direction: UI.VERTICAL, margin: S / 4 });
    this.duration = preview.animation?.duration ?? 0;
    const isOn = this.duration > 0;
    const { COLOR_GRAY, COLOR_DARK_GRAY, COLOR_VERY_DARK_GRAY, WHITE } = COLORS;
    const signs = new Node();
    const tint = isOn ? WHITE : COLOR_VERY_DARK_GRAY;
    this.playSign.drawPoly(
      [
        { x: -9, y: -13 },
        { x: 13, y: 0 },
        { x: -9, y: 13 },
      ],
      tint,
      0,
      tint,
    );
    for (const x of [-11, 4]) this.pauseSign.drawRect({ x, y: -12 }, { x: x + 7, y: 12 }, tint);
    for (const sign of [this.playSign, this.pauseSign]) signs.addChild(sign);
    const toggle = isOn ? () => preview.setPlayback(!preview.isPaused) : undefined;
    const play = createButton('playPreview', BUTTON_SIZE, [ACCENT, ACCENT], signs, toggle);
    const buttons = row([this.createStep('stepBack', -1), play, this.createStep('stepForward', 1)], S / 4);
    const longest = Math.max(0, ...preview.animations.map(({ duration }) => duration));
    // No digit is wider than a zero.
    this.time = createText(describe(longest, longest).replace(/\d/g, '0'));
    this.time.setDimensions(Math.ceil(this.time.width) + 1, 0);
    this.controls = row([buttons, this.time], S / 2);
    this.inlineWidth = this.controls.width;
    this.stackedWidth = Math.max(buttons.width, this.time.width);

    this.track = new Box(0, BAR.track, isOn ? COLOR_DARK_GRAY : COLOR_GRAY);
    this.knob = new Box(16, 28, isOn ? ACCENT : COLOR_VERY_DARK_GRAY);
    this.createBar(isOn);
    this.setItems([this.controls, this.bar]);
  }

  fitWidth(width: number, isStacked: boolean): void {
    this.controls.setOptions(
      isStacked ? { direction: UI.VERTICAL, margin: S / 4 } : { direction: UI.HORIZONTAL, margin: S / 2 },
    );
    this.bar.setContentSize(Math.max(width, this.controls.width), BAR.height);
    this.track.resize(this.bar.width - 2 * BAR.inset, BAR.track);
    this.reshape();
  }

  refresh(): void {
    const { preview, duration, played } = this;
    const length = duration && (this.track.width * preview.time) / duration;
    this.playSign.setVisible(!duration || preview.isPaused);
    this.pauseSign.setVisible(!this.playSign.visible);
    this.time.setString(describe(preview.time, duration));
    played.setVisible(length > 0);
    played.resize(length, BAR.track);
    this.knob.setPosition(BAR.inset + length, BAR.height / 2);
  }

  private createStep(name: string, way: number): Node {
    const { preview, duration } = this;
    const tip = { x: 7 * way, y: 0 };
    const strokes = [-11, 11].map((y) => [{ x: -7 * way, y }, tip] as const);
    const chevron = createStrokes(strokes, 2.5, duration ? COLORS.BLACK : COLORS.COLOR_VERY_DARK_GRAY);
    const step = () => preview.setPlayback(true, clamp(preview.time + STEP_SECONDS * way, 0, duration));
    const tints = [COLORS.COLOR_GRAY, COLORS.COLOR_DARK_GRAY] as const;
    return createButton(name, STEP_BUTTON_WIDTH, tints, chevron, duration ? step : undefined);
  }

  private createBar(isOn: boolean): void {
    const { bar, track, played, knob } = this;
    bar.name = 'seekBar';
    bar.setAnchorPoint(0.5, 0.5);
    for (const line of [track, played]) {
      line.setAnchorPoint(0, 0.5);
      line.setPosition(BAR.inset, BAR.height / 2);
      bar.addChild(line);
    }
    bar.addChild(knob);
    if (!isOn) return;
    const seek = (touch: Parameters<Node['hasTouch']>[0]) => {
      const { x } = bar.convertToNodeSpace(touch.getLocation());
      this.preview.setPlayback(true, this.duration * clamp((x - BAR.inset) / track.width, 0, 1));
    };
    UI.onClick(bar, seek, {
      instantDrag: true,
      interactiveScale: false,
      onDragStart: () => true,
      onDragMoveNotThrottled: seek,
      onDragEnd: seek,
    });
  }
}
