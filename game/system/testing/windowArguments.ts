import { Messages, vandrel } from '#game';
import type { WindowArguments } from '../../scenes/testing/windowTable';

function createPicture(animal: string) {
  const picture = new vandrel.Sprite(vandrel.bundles.avatars!.frames[`avatar_${animal}_big`]);
  picture.setScale(3);
  return picture;
}

export const WINDOW_ARGUMENTS: WindowArguments = {
  GuideWindow: {
    prepare() {
      const texts = [
        'How to play',
        'Join the letters',
        'Fill the crossword with words',
        'Collect your coins',
      ];
      const keys = ['title', 'firstStage', 'secondStage', 'thirdStage'];
      keys.forEach((key, index) => {
        Messages.getDictionary('ui')![`Sample.${key}`] = texts[index]!;
      });
    },
    args: () => [{ name: 'Sample', stagesContent: () => ['fox', 'owl', 'frog'].map(createPicture) }],
  },
  PrivacyWindow: () => [
    'Terms of Service',
    '1.1. A clause that is long enough to need a second line on a phone.\n\n'.repeat(40),
  ],
  TwoTabsWindow: 'it reloads the page when it closes',
};
