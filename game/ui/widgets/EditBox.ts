/*
 * Lets the player type into an element of the page that is laid over the canvas, and shows the
 * text with a label while nobody edits. The node holds the text and the settings, and `refresh`
 * carries them to the labels and the element. What is typed comes back through the element's
 * events and `takeValue`, and from there the delegate hears of it. The element can be thrown away
 * and made anew, for instance for another input mode, because the node keeps all that is needed to
 * fill it.
 */
import {
  type Color,
  color,
  Label,
  Node,
  type Size,
  VERTICAL_TEXT_ALIGNMENT_CENTER,
  VERTICAL_TEXT_ALIGNMENT_TOP,
} from '#engine';
import { cutText } from '../../../common/values';
import { getCanvas } from '../../core/page';
import { InputDispatcher } from '../input/InputDispatcher';
import type { PointerHandler } from '../input/PointerHandler';
import { onClick } from '../input/pointers';
import { EditBoxKeyboard } from './EditBoxKeyboard';
import {
  applyCaseRule,
  createElement,
  isMultiLine,
  placeOver,
  setKind,
  TEXT_INSET,
  type TextElement,
  toCss,
} from './editBoxElement';
import {
  EDITBOX_INPUT_FLAG_PASSWORD,
  EDITBOX_INPUT_FLAG_SENSITIVE,
  EDITBOX_INPUT_MODE_ANY,
} from './editBoxModes';

/** What a box tells. A listener may extend it, or be any object with some of its methods. */
export class EditBoxDelegate {
  editBoxEditingDidBegin(_box: EditBox): void {}
  editBoxEditingDidEnd(_box: EditBox): void {}
  /** Without it the box takes over what is typed only at Enter and at the end of editing. */
  editBoxTextChanged(_box: EditBox, _text: string): void {}
  editBoxReturn(_box: EditBox): void {}
  /** Only of a box with several lines. */
  editBoxOnKeyUp?(keyCode: number): void;
}

const ENTER = 13;
const UNLIMITED = 65535;
const LABELS_ZORDER = 100;
const DEFAULT_FONT = { fontName: 'Arial', fontSize: 14 };
/**
 * Takes whole pixels and a name with or without quotes: "30px 'My Font'" gives 30 and My Font. A
 * text such as "12.5px Arial" does not match, and the setters that use this then change nothing.
 */
const FONT_TEXT = /^(\d+)px\s+['"]?([^'"]+)['"]?$/;

/** A field to type in. While it is edited an element of the page shows its text; otherwise a label does. */
export class EditBox extends Node {
  _backgroundSprite?: Node;
  _delegate?: Partial<EditBoxDelegate>;
  _editBoxInputMode = EDITBOX_INPUT_MODE_ANY;
  _editBoxInputFlag = EDITBOX_INPUT_FLAG_SENSITIVE;
  _keyboardReturnType: number = InputDispatcher.KEYBOARD_RETURNTYPE_DEFAULT;
  _maxLength = 50;
  _text = '';
  _textColor = color(255, 255, 255);
  _placeholderColor = color(166, 166, 166);
  _touchListener?: PointerHandler;
  _alwaysOnTop = false;
  /**
   * True from `_beginEditing` to `_endEditing`; the focus alone does not set it.
   */
  _editingMode = false;
  /** Not read from the label, which shrinks a text that is too long for it. */
  _edFontSize = DEFAULT_FONT.fontSize;
  /** Absent after the clean-up. */
  _edTxt?: TextElement;
  /**
   * Fields are set up right after `super()`, so both labels exist before the constructor makes the
   * element and calls `refresh`.
   */
  readonly _textLabel = this.createLabel();
  readonly _placeholderLabel = this.createLabel();
  /** What had the keyboard before `setFocus`. */
  previousActive?: HTMLElement;
  private readonly keyboard = connector.info.isMobile ? new EditBoxKeyboard(this) : undefined;
  /**
   * The `worldVersion` at which the element was last placed.
   */
  private placedVersion = 0;

  /** @param _oneLine A box for any text neither wraps nor scrolls. */
  constructor(
    size: Size,
    background?: Node,
    readonly _oneLine = false,
  ) {
    super();
    this.setAnchorPoint(0.5, 0.5);
    this.createDomElementIfNeeded();
    this.initWithSizeAndBackgroundSprite(size, background);
    this.setTouchEnabled(true);
    // Makes `update` run, which notices when an ancestor is hidden or shown.
    this.scheduleUpdate();
  }

  static create(size: Size, background?: Node, oneLine?: boolean): EditBox {
    return new EditBox(size, background, oneLine);
  }

  initWithSizeAndBackgroundSprite(size: Size, background?: Node): boolean {
    this._backgroundSprite?.removeFromParent();
    this._backgroundSprite = background;
    // A background that already has a parent stays there and only gets the size of the box.
    // Calling this method again also moves the box back to 0, 0.
    if (background && !background.parent) {
      background.setAnchorPoint(0, 0);
      this.addChild(background);
    }
    this.setContentSize(size);
    this.setPosition(0, 0);
    return true;
  }

  // The text

  getString(): string {
    return this._text;
  }
  setString(text: string): void {
    // The delegate is not told, because a value set by code fires no `input` event.
    const value = cutText(text, this._maxLength);
    this._text = applyCaseRule(value, this._editBoxInputFlag);
    // The element gets the text as it was before the case rule; `takeValue` applies the rule again
    // when it reads the element.
    if (this._edTxt) this._edTxt.value = value;
    this.refresh();
  }
  getMaxLength(): number {
    return this._maxLength;
  }
  /** A negative length is no limit. */
  setMaxLength(length: number): void {
    if (Number.isNaN(Number(length))) return;
    // A text that is already longer stays as it is until it is next set or read from the element.
    this._maxLength = length < 0 ? UNLIMITED : length;
    this.refresh();
  }
  getPlaceHolder(): string {
    return this._placeholderLabel.getString();
  }
  setPlaceHolder(text?: string): void {
    if (text !== undefined) this._placeholderLabel.setString(text);
  }

  // The look

  setFont(name = this._textLabel.fontName, size = this._edFontSize): void {
    this._textLabel.setFontName(name);
    this._edFontSize = size;
    this.refresh();
  }
  setFontName(name: string): void {
    this.setFont(name);
  }
  setFontSize(size: number): void {
    // The `undefined` lets the default apply, which keeps the present font name.
    this.setFont(undefined, size);
  }
  setFontColor(textColor: Color): void {
    this._textColor = textColor;
    this.refresh();
  }
  setLineHeight(height: number): void {
    this._textLabel.setLineHeight(height);
    this.refresh();
  }
  setPlaceholderFont(name: string, size: number): void {
    this.setPlaceholderFontName(name);
    this.setPlaceholderFontSize(size);
  }
  setPlaceholderFontName(name: string): void {
    this._placeholderLabel.setFontName(name);
  }
  setPlaceholderFontSize(size: number): void {
    this._placeholderLabel.setFontSize(size);
  }
  setPlaceholderFontColor(placeholderColor: Color): void {
    this._placeholderColor = placeholderColor;
    this.refresh();
  }
  getBackgroundSprite(): Node | undefined {
    return this._backgroundSprite;
  }

  // What is typed, and who hears of it

  setInputMode(mode: number): void {
    // A new element would lose the focus, so the same mode must not make one.
    if (mode === this._editBoxInputMode) return;
    this._editBoxInputMode = mode;
    this.replaceElement();
  }
  setInputFlag(flag: number): void {
    // Has to be read before the flag changes, as the answer depends on the flag.
    const hadLines = this.hasLines();
    this._editBoxInputFlag = flag;
    if (hadLines === this.hasLines()) this.refresh();
    else this.replaceElement();
  }
  setReturnType(type: number): void {
    this._keyboardReturnType = type;
    this.refresh();
  }
  setDelegate(delegate?: Partial<EditBoxDelegate>): void {
    this._delegate = delegate;
  }
  setTouchEnabled(isEnabled?: boolean): void {
    // Asking for the present state again would otherwise remove and add the listener for nothing.
    if (Boolean(isEnabled) === Boolean(this._touchListener)) return;
    this._touchListener?.remove();
    this._touchListener = isEnabled
      ? onClick(this, () => this._beginEditing(), { interactiveScale: false })
      : undefined;
  }
  /** The element shows the text all the time, and the player taps it. */
  stayOnTop(isOnTop: boolean): void {
    this._alwaysOnTop = isOnTop;
    this.refresh();
  }

  // The same settings as properties

  get string(): string {
    return this.getString();
  }
  set string(text: string) {
    this.setString(text);
  }
  get maxLength(): number {
    return this.getMaxLength();
  }
  set maxLength(length: number) {
    this.setMaxLength(length);
  }
  get placeholder(): string {
    return this.getPlaceHolder();
  }
  set placeholder(text: string) {
    this.setPlaceHolder(text);
  }
  /** As "30px basefont". */
  set font(text: string) {
    const [, size, name] = FONT_TEXT.exec(text) ?? [];
    if (name) this.setFont(name, Number(size));
  }
  set fontName(name: string) {
    this.setFontName(name);
  }
  set fontSize(size: number) {
    this.setFontSize(size);
  }
  set fontColor(textColor: Color) {
    this.setFontColor(textColor);
  }
  set placeholderFont(text: string) {
    const [, size, name] = FONT_TEXT.exec(text) ?? [];
    if (name) this.setPlaceholderFont(name, Number(size));
  }
  set placeholderFontName(name: string) {
    this.setPlaceholderFontName(name);
  }
  set placeholderFontSize(size: number) {
    this.setPlaceholderFontSize(size);
  }
  set placeholderFontColor(placeholderColor: Color) {
    this.setPlaceholderFontColor(placeholderColor);
  }
  set inputFlag(flag: number) {
    this.setInputFlag(flag);
  }
  set inputMode(mode: number) {
    this.setInputMode(mode);
  }
  set returnType(type: number) {
    this.setReturnType(type);
  }
  set delegate(delegate: Partial<EditBoxDelegate>) {
    this.setDelegate(delegate);
  }

  // The element

  createDomElementIfNeeded(): void {
    if (this._edTxt) return;
    const element = createElement(this.hasLines(), this._oneLine);
    const own =
      <E>(listener: (event: E) => void) =>
      (event: E) => {
        // An element that is taken out of the page still says that it has lost the keyboard.
        if (element === this._edTxt) listener(event);
      };
    const target: HTMLElement = element;
    target.addEventListener(
      'input',
      own((event) => this.onInput(element, (event as InputEvent).isComposing)),
    );
    target.addEventListener(
      'compositionend',
      own(() => this.onInput(element, false)),
    );
    target.addEventListener(
      'keydown',
      own((event: KeyboardEvent) => this.onKeyDown(event)),
    );
    target.addEventListener(
      'keyup',
      own((event: KeyboardEvent) => this.onKeyUp(event)),
    );
    target.addEventListener(
      'focus',
      own(() => this.onFocus()),
    );
    target.addEventListener(
      'blur',
      own(() => this.onBlur()),
    );
    // Must be set before `setString`, which fills the element through this field.
    this._edTxt = element;
    this.setString(this._text);
    // The new element needs its place at once: `updateWorldTransform` moves it only after the node
    // itself has changed.
    this.updateMatrix();
  }
  setTabIndex(index: number): void {
    if (this._edTxt) this._edTxt.tabIndex = index;
  }
  getTabIndex(): number {
    // Without an element this warns and gives -1.
    return this.findElement()?.tabIndex ?? -1;
  }
  setFocus(): void {
    this.previousActive = document.activeElement as HTMLElement;
    this._beginEditing();
  }
  setBlur(): void {
    // If the element has the focus, `onBlur` runs inside this call. The text is taken over and the
    // editing has ended before the earlier element gets the keyboard back.
    this._edTxt?.blur();
    this.previousActive?.focus();
  }
  isFocused(): boolean {
    return this.findElement() === document.activeElement;
  }

  // As a node

  override setContentSize(width: number | Size, height?: number): void {
    super.setContentSize(width, height);
    // Reads the size back from the node, since `width` may be a whole `Size`.
    this._backgroundSprite?.setContentSize(this.getContentSize());
    this.refresh();
  }
  override setVisible(on: boolean): void {
    super.setVisible(on);
    this.updateVisibility();
  }
  /** No node is told when an ancestor hides, as a window does that another one covers. */
  override update(): void {
    this.updateVisibility();
  }
  override updateWorldTransform(): void {
    super.updateWorldTransform();
    // Transforms may be worked out again without any change, and then the element's style is left
    // alone.
    if (this.placedVersion !== this.worldVersion) this.updateMatrix();
  }
  onAfterResize(): void {
    this.updateMatrix();
  }
  override onExit(): void {
    super.onExit();
    this.updateVisibility();
  }
  override cleanup(): void {
    super.cleanup();
    this.removeElement();
    // The field is already cleared, so a blur of the removed element goes unheard and cannot end
    // the keyboard's work. It has to be done here.
    this.keyboard?.end();
  }

  // Editing

  _beginEditing(): void {
    if (!this._edTxt || !this.isDisplayed()) return;
    // A second tap during editing must not begin the keyboard's work again.
    if (!this._editingMode) this.keyboard?.begin();
    this._editingMode = true;
    // Comes before `focus()`, because a browser does not focus an element whose visibility is
    // hidden.
    this.updateVisibility();
    this._edTxt.focus();
  }

  _endEditing(): void {
    // After an Enter this method runs twice, from the key and then from the blur; the second time
    // the mode is already off.
    if (this._editingMode) this.keyboard?.endSoon();
    this._editingMode = false;
    this.refresh();
  }

  private onInput(element: TextElement, isComposing: boolean): void {
    // Setting the value would end the word that the keyboard is still composing.
    if (!isComposing && element.value.length > this._maxLength) {
      element.value = cutText(element.value, this._maxLength);
    }
    if (!this._delegate?.editBoxTextChanged) return;
    const before = this._text;
    this.takeValue();
    // The end of a composed word can bring both `input` and `compositionend` with the same value.
    // Comparing lets the listener hear of it once.
    if (this._text !== before) this._delegate.editBoxTextChanged(this, this._text);
  }

  private onKeyDown(event: KeyboardEvent): void {
    // The Enter that picks a word of the keyboard's sends nothing.
    const isReturn = event.keyCode === ENTER && !event.isComposing;
    // With several lines no key goes on to the page's other listeners; with one line only Enter is
    // held back.
    if (isReturn || this.hasLines()) event.stopPropagation();
    if (!isReturn) return;
    // Without a listener for changes the text is still the old one, so it is taken over before
    // `editBoxReturn` can ask for it.
    this.takeValue();
    // The browser adds the line break after this event, so the listener still finds the text
    // without it.
    if (this.hasLines()) {
      this._delegate?.editBoxReturn?.(this);
      return;
    }
    event.preventDefault();
    this._endEditing();
    // The focus moves on only afterwards, so the listener hears of the return before the end of
    // editing.
    this._delegate?.editBoxReturn?.(this);
    getCanvas().focus();
  }

  private onKeyUp(event: KeyboardEvent): void {
    if (!this.hasLines()) return;
    event.stopPropagation();
    this._delegate?.editBoxOnKeyUp?.(event.keyCode);
  }

  private onFocus(): void {
    // The element is the active one now, so this hides the labels, even when the focus came
    // without `_beginEditing`.
    this.refresh();
    this.keyboard?.onFocus();
    this._delegate?.editBoxEditingDidBegin?.(this);
  }

  private onBlur(): void {
    // Comes first, so that `getString` gives the final text to a listener that is told of the end.
    this.takeValue();
    // A box that stays on top is never in editing mode, yet its focus has scrolled the page.
    this.keyboard?.endSoon();
    this._delegate?.editBoxEditingDidEnd?.(this);
    // The element is no longer the active one, so the refresh in here can show the label again.
    this._endEditing();
  }

  private takeValue(): void {
    this._text = applyCaseRule(cutText(this._edTxt!.value, this._maxLength), this._editBoxInputFlag);
  }

  private hasLines(): boolean {
    return isMultiLine(this._editBoxInputMode, this._editBoxInputFlag);
  }

  private findElement(): TextElement | undefined {
    if (!this._edTxt) console.warn('The dom control is not created!');
    return this._edTxt;
  }

  private replaceElement(): void {
    // The old element goes first and its blur is ignored, which is why the editing is ended by
    // hand. The new element is then filled from `_text`.
    this.removeElement();
    this._endEditing();
    this.createDomElementIfNeeded();
  }

  private removeElement(): void {
    const element = this._edTxt;
    // Cleared before the removal: taking out a focused element can fire `blur` at once, and the
    // listeners ignore an element that is not in this field.
    this._edTxt = undefined;
    element?.remove();
  }

  private createLabel(): Label {
    const label = new Label('', DEFAULT_FONT);
    // The anchor is the upper left corner, which is why `refresh` puts the labels at the full
    // height of the box.
    label.setAnchorPoint(0, 1);
    label.setFixedHeight(true);
    this.addChild(label, LABELS_ZORDER);
    return label;
  }

  /** Brings the labels and the element into line with the settings. */
  private refresh(): void {
    const { _edTxt: element, _textLabel: text, _placeholderLabel: placeholder, width, height } = this;
    if (!element) return;
    // Both are needed: the mode is set before the focus arrives, and a tap straight on the element
    // brings the focus without the mode.
    const isTypedIn = this._editingMode || document.activeElement === element;
    const isPassword = this._editBoxInputFlag === EDITBOX_INPUT_FLAG_PASSWORD;
    for (const label of [text, placeholder]) {
      label.setDimensions(width - TEXT_INSET, height);
      label.setPosition(TEXT_INSET, height);
      label.setVerticalAlignment(
        this.hasLines() ? VERTICAL_TEXT_ALIGNMENT_TOP : VERTICAL_TEXT_ALIGNMENT_CENTER,
      );
    }
    // One dot for each unit of the string's length, so 'abc' shows three, while an emoji shows at
    // least two.
    text.setString(isPassword ? '●'.repeat(this._text.length) : this._text);
    // Set each time, because the label may have shrunk its size for an earlier text.
    text.setFontSize(this._edFontSize);
    text.setFontFillColor(this._textColor);
    // The element's own value decides, so the text label and the placeholder are never visible
    // together.
    text.setVisible(!isTypedIn && !this._alwaysOnTop && element.value !== '');
    placeholder.setFontFillColor(this._placeholderColor);
    placeholder.setVisible(!isTypedIn && element.value === '');

    setKind(element, this._editBoxInputMode, this._editBoxInputFlag, this._keyboardReturnType);
    // The browser applies this limit to typing but not to values set by code, so the text is also
    // cut wherever it is set or read.
    element.maxLength = this._maxLength;
    Object.assign(element.style, {
      width: `${width}px`,
      height: `${height}px`,
      fontFamily: text.fontName,
      fontSize: `${this._edFontSize}px`,
      lineHeight: text.lineHeight ? `${text.lineHeight}px` : '',
      color: toCss(this._textColor),
    });
    this.updateVisibility();
  }

  private updateVisibility(): void {
    const style = this._edTxt?.style;
    const visibility = (this._alwaysOnTop || this._editingMode) && this.isDisplayed() ? 'visible' : 'hidden';
    // This runs with every `update`, so the style is written only when the answer has changed.
    if (style && style.visibility !== visibility) style.visibility = visibility;
  }

  private updateMatrix(): void {
    this.placedVersion = this.worldVersion;
    if (this._edTxt) placeOver(this._edTxt, this);
  }
}
