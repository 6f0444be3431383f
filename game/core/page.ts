import { vandrel } from '../vandrel';
import { waitNoMore } from './callbacks';

export { isIFrame, type LoadSdkOptions, loadSdk } from '../../common/page';

export function getCanvas(): HTMLCanvasElement {
  return document.getElementById('GameCanvas') as HTMLCanvasElement;
}

export function isNodeOrElement(value: unknown): boolean {
  return typeof Node === 'function' && value instanceof Node;
}

/** False in the app, whose web view also serves the page from a local name. */
export function isLocalhost(): boolean {
  const { hostname } = location;
  if (!hostname || connector.info.isNative) return false;
  return hostname === 'localhost' || hostname === '127.0.0.1' || hostname.startsWith('192.168.');
}

export function isStaging(): boolean {
  const { host } = location;
  if (!host || connector.info.isNative || !vandrel.config.debugMode) return false;
  const russian = vandrel.config.ruDeployment;
  return host.includes('-staging.') || Boolean(russian && host === new URL(russian, location.href).host);
}

/** Only the maker's knockout games have that service. */
export function isRumble(): boolean {
  const { knockoutGame } = vandrel as { knockoutGame?: { isRumble(): boolean } };
  return Boolean(knockoutGame?.isRumble());
}

export type StoredTexts = Record<string, string>;

export interface FrameDataOptions {
  prefix?: string;
  timeout?: number;
  callback: (data?: StoredTexts) => void;
}

/**
 * Reads what this game stored under another origin, through a hidden page there. Any window can post messages to this
 * one, so an answer counts only from that frame and that origin, and only texts under the asked prefix are taken.
 */
export function getFrameData(baseAddress: string, options: FrameDataOptions): void {
  const prefix = options.prefix ?? vandrel.config.name;
  const base = new URL(baseAddress, location.href);
  const frame = document.createElement('iframe');
  frame.style.display = 'none';
  frame.src = `${base.href}vandrel/res/getdata.html?prefix=${encodeURIComponent(prefix)}&t=${Date.now()}`;

  const finish = waitNoMore(options.timeout ?? 10000, (data?: StoredTexts) => {
    window.removeEventListener('message', receive);
    frame.remove();
    options.callback(data);
  });
  function receive({ source, origin, data }: MessageEvent) {
    if (source !== frame.contentWindow || origin !== base.origin || !data?.frameData) return;
    const texts = Object.entries(data.frameData as Record<string, unknown>).filter(
      (entry): entry is [string, string] => entry[0].startsWith(prefix) && typeof entry[1] === 'string',
    );
    finish(Object.fromEntries(texts));
  }
  window.addEventListener('message', receive);
  document.body.appendChild(frame);
}

export function copyToClipboard(text: string, callback: () => void = showCopied): void {
  const fallback = () => setTimeout(() => copyByCommand(text, callback), 0);
  try {
    if (connector.info.source === connector.WECHAT) copyOnWechat(text, callback);
    else navigator.clipboard.writeText(text).then(callback, fallback);
  } catch {
    fallback();
  }
}

interface WechatClipboard {
  setClipboardData(request: { data: string; success(): void; fail(error: unknown): void }): void;
}

function copyOnWechat(text: string, callback: () => void): void {
  (globalThis as unknown as { wx: WechatClipboard }).wx.setClipboardData({
    data: text,
    success: callback,
    fail: (error) => console.log('wx.setClipboardData fail', error),
  });
}

function showCopied(): void {
  vandrel.notification.create('Copied to clipboard');
}

function copyByCommand(text: string, callback: () => void): void {
  const area = document.createElement('textarea');
  area.value = text;
  document.body.appendChild(area);
  try {
    area.select();
    // The command answers false when the browser refused it, without throwing.
    if (!document.execCommand('copy')) throw new Error('refused');
    callback();
  } catch {
    console.log("Couldn't copy text to clipboard:", text);
  } finally {
    area.remove();
  }
}
