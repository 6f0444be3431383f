/*
 * Puts the tools under test on the page's global object, with `heard` to collect what happens
 * there.
 */
import { probeAdBlock } from '../ads/probeAdBlock';
import { openWidgetFrame } from '../widgetFrame';

const tools = { probeAdBlock, openWidgetFrame, heard: [] as string[] };

declare global {
  var web: typeof tools;
}

globalThis.web = tools;
