import type { WindowArguments } from '../../scenes/testing/windowTable';

export const WINDOW_ARGUMENTS: WindowArguments = {
  HtmlRestartWindow: 'it is a dialog of the page, for when the game cannot draw',
};
