export interface Box {
  width: number;
  height: number;
  x: number;
  y: number;
}

interface Ledge {
  x: number;
  y: number;
  width: number;
}

/**
 * Lays the boxes onto a page of the given width, each as low on the skyline of the earlier ones as it fits,
 * and returns the height that they need.
 */
function layOut(boxes: readonly Box[], pageWidth: number): number {
  let skyline: Ledge[] = [{ x: 0, y: 0, width: pageWidth }];
  let height = 0;
  for (const box of boxes) {
    let best: Ledge | undefined;
    for (let first = 0; first < skyline.length; first++) {
      const { x } = skyline[first]!;
      if (x + box.width > pageWidth) break;
      let y = 0;
      for (let i = first; i < skyline.length && skyline[i]!.x < x + box.width; i++) {
        y = Math.max(y, skyline[i]!.y);
      }
      if (!best || y < best.y) best = { x, y, width: box.width };
    }
    if (!best) return Number.POSITIVE_INFINITY;
    box.x = best.x;
    box.y = best.y;
    height = Math.max(height, best.y + box.height);
    skyline = raise(skyline, { x: best.x, y: best.y + box.height, width: box.width });
  }
  return height;
}

function raise(skyline: readonly Ledge[], top: Ledge): Ledge[] {
  const end = top.x + top.width;
  const left = skyline.filter((ledge) => ledge.x < top.x);
  const right = skyline.filter((ledge) => ledge.x + ledge.width > end);
  const last = left.at(-1);
  const next = right[0];
  return [
    ...left.slice(0, -1),
    ...(last ? [{ ...last, width: Math.min(last.width, top.x - last.x) }] : []),
    top,
    ...(next
      ? [{ ...next, x: Math.max(next.x, end), width: next.x + next.width - Math.max(next.x, end) }]
      : []),
    ...right.slice(1),
  ];
}

/** Gives every box its place and returns the size of the smallest page found, or nothing when none holds them. */
export function packBoxes(
  boxes: readonly Box[],
  limit: number,
): { width: number; height: number } | undefined {
  const sorted = [...boxes].sort((a, b) => b.height - a.height || b.width - a.width);
  const widest = Math.max(1, ...sorted.map((box) => box.width));
  const area = sorted.reduce((sum, box) => sum + box.width * box.height, 0);
  let best: { width: number; height: number } | undefined;
  for (let width = Math.max(widest, Math.ceil(Math.sqrt(area) * 0.7)); width <= limit; width += 32) {
    const height = layOut(sorted, width);
    if (height <= limit && (!best || width * height < best.width * best.height)) best = { width, height };
    // Ever wider pages only grow flat ones, which the graphics memory likes no better.
    if (best && width > Math.sqrt(area) * 1.6) break;
  }
  if (best) layOut(sorted, best.width);
  return best;
}
