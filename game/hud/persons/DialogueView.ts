import { Node, Sprite } from '#engine';
import { bundles } from '../../bundles/catalogue';
import { ComponentMap } from '../../media/ComponentMap';
import { getRunningScene } from '../../media/runningScene';
import type { Dialogue, DialogueStage } from '../../scenes/Dialogue';
import { WindowComponent } from '../../scenes/windows/WindowComponent';
import { applyHover, onClick } from '../../ui/input/pointers';
import { defineStyles } from '../../ui/styles/styles';
import { vandrel } from '../../vandrel';

export interface DialogueViewOptions {
  withShadow?: boolean;
  withSkipButton?: boolean;
}

/** Arranges the persons and the text of a stage. */
export interface DialogueLayout extends Node {
  onChangeStage(stage: DialogueStage): void;
  showUp(instant: boolean): void;
  screenClicked(): void;
  /** For one that is built while the dialogue is already shown. */
  restoreState(): void;
  onClose(instant: boolean, done: () => void): void;
}

type LayoutClass = new (dialogue: Dialogue, window: DialogueView) => DialogueLayout;

const STYLE = defineStyles('DialogueView', {
  skip: { x: { align: 'right', dx: -30 }, y: { align: 'top', dy: -50 } } as const,
});

/** The window that plays a dialogue over the whole screen. */
export class DialogueView extends Node {
  /** Set by the bundle "dialogue_view", while it is loaded. */
  static layoutClass?: LayoutClass;

  readonly _windowArgs: readonly unknown[];
  withShadow = true;
  withSkipButton = true;
  activeContent?: DialogueLayout;
  skipButton?: Sprite;
  shown = false;
  private readonly component: WindowComponent;

  static getCtor(): LayoutClass {
    return DialogueView.layoutClass!;
  }

  constructor(
    readonly dialogue: Dialogue,
    options?: DialogueViewOptions,
  ) {
    super();
    this._windowArgs = [dialogue, options];
    this.component = new WindowComponent(this.listBundles());
    ComponentMap.attach(this as Node, this.component);
    dialogue.on('close', (instant) => this.close(instant), this);
  }

  listBundles(): string[] {
    return [...this.dialogue.bundlesToLoad, 'dialogue_view'];
  }

  onWindowLoaded(
    dialogue: Dialogue,
    { withShadow = true, withSkipButton = true }: DialogueViewOptions = {},
  ): void {
    this.withShadow = withShadow;
    this.withSkipButton = withSkipButton;
    this.name = 'DialogueViewWindow';
    vandrel.effects.fire('ui.dialogue.show');
    this.onAfterResize();
    dialogue.on('showUp', (instant) => this.showUp(instant), this);
    dialogue.on('changedStage', (stage) => this.onChangeStage(stage), this);
  }

  onShow(): void {
    if (!this.dialogue.isStarted()) this.dialogue.run();
  }

  onChangeStage(stage: DialogueStage): void {
    this.activeContent!.onChangeStage(stage);
  }

  onAfterResize(): void {
    this.onResizeWhileNotLoaded();
    if (this.component.isWindowLoaded()) this.generateContent();
  }

  /** It keeps its size and place however near the scene has come. */
  onResizeWhileNotLoaded(): void {
    const scene = getRunningScene()!;
    const { width, height } = vandrel.resolution.getSceneSize();
    const { left, bottom } = vandrel.resolution.getSafePadding();
    this.setContentSize(width, height);
    this.setScale(1 / scene.scale);
    this.setPosition(scene.convertToNodeSpace({ x: left + width / 2, y: bottom + height / 2 }));
  }

  generateContent(): void {
    const Layout = DialogueView.getCtor();
    if (this.activeContent instanceof Layout) return;
    (this.activeContent as Node | undefined)?.removeFromParent();
    const content = new Layout(this.dialogue, this);
    this.activeContent = content;
    this.addChild(content);
    if (this.shown) content.restoreState();
    const onTap = () => content.screenClicked();
    const onDragStart = () => {
      onTap();
      return true;
    };
    onClick(content, onTap, { interactiveScale: false, onDragStart });
    if (this.withSkipButton) this.addSkipButton();
    this.dialogue.onContentChanged(content);
  }

  addSkipButton(): void {
    if (this.skipButton) return;
    const button = new Sprite(bundles.dialogues!.frames.skip_button_png);
    this.skipButton = button;
    button.name = 'skipButton';
    this.addChild(button, 2);
    button.setAlignment(STYLE.skip);
    applyHover(button);
    onClick(button, () => this.dialogue.close());
  }

  showUp(instant: boolean): void {
    if (this.shown) return;
    this.shown = true;
    this.activeContent!.showUp(instant);
  }

  close(instant = true): void {
    const { dialogue, activeContent } = this;
    const end = () => {
      dialogue.trigger('beforeClose');
      this.component.closeWindow();
      dialogue.finishClose();
    };
    // The back key may come while it still loads.
    if (activeContent) activeContent.onClose(instant, end);
    else end();
  }

  closeByHardwareBackButton(): void {
    this.dialogue.close();
  }
}
