/*
 * Fills the side bar with one temporary icon for each icon animation of the sidebar bundle, or
 * leads to the toolbar's coins for a video.
 */
import type { Destination } from '../Setup';

const HOUR = 3_600_000;

export const bars = {
  'side-bar': {
    title: 'A full side bar',
    hint: 'Sample icons: a press takes one away, and the next moves up',
    level: 20,
    arrive() {
      const { sideBar, SideBarIcon, bundles } = vandrel;
      // Other animations of the bundle are passed over by their names.
      const names = Object.keys(bundles.sidebar!.jsons).filter((name) => name.endsWith('_icon_json'));
      for (const [index, name] of names.entries()) {
        // The glass pig has an animation for each stage, and no usual one.
        const animationName = name === 'piggybank_icon_json' ? 'idle_2' : undefined;
        const icon = new SideBarIcon({
          available: true,
          animation: bundles.sidebar!.jsons[name],
          animationName,
        });
        // Gives each icon a different time: 7 hours for the first, 14 for the second, 21 for the
        // third.
        icon.setLeftTime((index + 1) * 7 * HOUR);
        // Icons 0, 4, 8 and so on ask for attention.
        icon.setAttention(index % 4 === 0);
        icon.onPressed = () => sideBar.removeTemporaryIcon(icon);
        sideBar.addTemporaryIcon(icon);
      }
    },
  },
  'toolbar-video': { title: 'Coins for a video', hint: 'Tap the screen sign in the toolbar', level: 31 },
} satisfies Record<string, Destination>;
