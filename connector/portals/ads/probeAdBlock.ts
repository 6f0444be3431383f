/** Names that the common filter lists hide. */
const BAIT_CLASSES = 'adsbox ad-banner ad-placement text-ad pub_300x250';
const BLOCKER_DELAY_MS = 100;

/** Lays something that looks like an ad outside of the screen, and sees whether it is hidden or taken away. */
export function probeAdBlock(callback: (isFound: boolean) => void): void {
  const bait = document.createElement('div');
  bait.className = BAIT_CLASSES;
  bait.style.cssText = 'position:absolute;left:-10000px;top:-10000px;width:1px;height:1px';
  document.body.appendChild(bait);
  setTimeout(() => {
    const isFound = bait.offsetHeight === 0 || getComputedStyle(bait).visibility === 'hidden';
    bait.remove();
    callback(isFound);
  }, BLOCKER_DELAY_MS);
}
