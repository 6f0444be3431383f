/** System windows. */
import type { Color, Node, Size } from '#engine';
import type { Next } from '../../core/ActionPlayer';
import type { GameBase } from '../../levels/game/GameBase';

interface EditBox extends Node {
  getString(): string;
  setString(text: string): void;
  setMaxLength(length: number): void;
  setInputMode(mode: number): void;
  setPlaceHolder(text: string): void;
  setFont(name: string, size: number): void;
  setFontColor(color: Color): void;
  setPlaceholderFont(name: string, size: number): void;
  setPlaceholderFontColor(color: Color): void;
  setTouchEnabled(isEnabled: boolean): void;
  stayOnTop(isOnTop: boolean): void;
}

export interface SystemToCome {
  EditBox?: new (size: Size, background: Node) => EditBox;
  EDITBOX_INPUT_MODE_EMAILADDR?: number;
  SettingsWindow?: new () => Node;
  LanguagesWindow?: new () => Node;
  ConfirmExitWindow?: new (options: { action: () => void }) => Node;
  RateWindowAction?: (game: GameBase, next: Next) => void;
}
