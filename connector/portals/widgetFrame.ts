import { isRecord } from '../core/utils/values';

const OVER_EVERYTHING = 'position:fixed;left:0;top:0;width:100%;height:100%;border:0;z-index:2147483647';

/** Shows a page over the whole window until it asks to be closed. The returned function closes it unasked. */
export function openWidgetFrame(address: string, onClosed: () => void): () => void {
  const { origin } = new URL(address, location.href);
  const frame = document.createElement('iframe');
  const close = () => {
    window.removeEventListener('message', onMessage);
    frame.remove();
  };
  function onMessage(message: MessageEvent): void {
    // Any window can post to this one, and an ad's frame must not end a payment.
    if (message.source !== frame.contentWindow || message.origin !== origin) return;
    if (!isRecord(message.data) || message.data.action !== 'close') return;
    close();
    onClosed();
  }
  window.addEventListener('message', onMessage);
  frame.src = address;
  frame.style.cssText = OVER_EVERYTHING;
  document.body.appendChild(frame);
  // A key that reaches the game counts as having left the widget.
  frame.focus();
  return close;
}
