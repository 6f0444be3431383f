import { type Node, Sprite } from '#engine';
import { Messages } from '../../bundles/Messages';
import { isRecord } from '../../core/records';
import { humanReadableNumber } from '../../core/texts';
import { RewardsListComponent } from '../../levels/rewards/RewardsListComponent';
import { createScale9Sprite } from '../../ui/images';
import { HORIZONTAL, VERTICAL } from '../../ui/layout/fitting';
import { FONTS } from '../../ui/styles/fonts';
import { defineStyles } from '../../ui/styles/styles';
import { createBalancedText } from '../../ui/text/paragraphs';
import { Button, createButtonRow } from '../../ui/widgets/Button';
import { IMAGES } from '../../ui/widgets/buttonStyles';
import { Layout } from '../../ui/widgets/Layout';
import { vandrel } from '../../vandrel';
import type { ChatMessage } from './ChatMessage';
import { getFrames } from './chatStyles';
import { findReward, type Gift } from './gifts';

const STYLE = defineStyles('GiftContentView', {
  maxWidth: 840,
  minHeight: 220,
  padding: 20,
  margin: 10,
  iconHeight: 130,
  button: { width: 220, height: 84 },
});
const WIDTH_SHARE = 0.6;

export class GiftContentView extends Layout {
  constructor(message: ChatMessage) {
    super(listParts(message), { direction: VERTICAL, margin: STYLE.margin, padding: STYLE.margin });
  }
}

function listParts(message: ChatMessage): (Node | undefined)[] {
  const gift = message.parseGift();
  const width = Math.min(vandrel.resolution.getSceneSize().width * WIDTH_SHARE, STYLE.maxWidth);
  const description = describeGift(gift);
  const title = gift.presents?.herolevels ? 'AdminGiftsHeroes' : 'AdminGiftsText';
  const content = description ? createText(description, width) : createRewards(gift, width);
  return [
    description ? undefined : createText(Messages.get(title), width),
    createPlate(content, width, message.isGiftTaken()),
    message.isGiftOffered() ? createButtons(message) : undefined,
  ];
}

/** Undefined for a gift that is shown by its icons. */
function describeGift({ metha, restoreProgressId, presents, progress }: Gift): string | undefined {
  if (isRecord(metha?.simple)) {
    return Messages.get('AdminSetMethaProgress.Text', { bgIndex: String(metha.simple.current) });
  }
  if (metha?.farm) return Messages.get('AdminSetFarmProgress.Text.Unavailable');
  if (metha) return Messages.get('AdminSetHomeProgress.Text.Unavailable');
  if (restoreProgressId) return Messages.get('AdminRestoreProgress.Text', { userId: restoreProgressId });
  if (progress) {
    const levelNo = humanReadableNumber(progress.episode, progress.level);
    return Messages.get('AdminSetProgress.Text', { levelNo });
  }
  if (!presents) return undefined;
  const { expedition, ...rewards } = presents;
  if (expedition && !vandrel.meta.listActiveLocations().includes(expedition)) {
    return Messages.get('ItemsFromCompletedExpedition');
  }
  if (rewards.unit) return Messages.get('IsUnknownUnitGift');
  return Object.keys(rewards).length ? undefined : Messages.get('AdminGiftsUnavailable');
}

function createText(text: string, width: number): Node {
  return createBalancedText(text, FONTS.CHAT_MESSAGE_TEXT, width - STYLE.padding);
}

function createRewards(gift: Gift, width: number): Node {
  const list = new RewardsListComponent(findReward(gift)!.reward, {
    columns: gift.presents?.herolevels ? 3 : 2,
    font: FONTS.CHAT_REWARD_COUNT_TEXT,
    textDirection: HORIZONTAL,
    iconWrap: { height: STYLE.iconHeight },
    noShowControls: true,
  });
  list.fitToBox({ width: width - STYLE.padding });
  return list;
}

function createPlate(content: Node, width: number, isTaken: boolean): Node {
  const { gift_bg, checkmark_gift } = getFrames();
  const plate = createScale9Sprite(gift_bg!);
  const mark = isTaken ? new Sprite(checkmark_gift) : undefined;
  const height = Math.max(STYLE.minHeight, content.height + 2 * STYLE.padding);
  plate.setContentSize(width + STYLE.padding, height + (mark?.height ?? 0));
  content.setPosition(plate.width / 2, plate.height - height / 2);
  plate.addChild(content);
  if (mark) {
    mark.setPosition(plate.width - mark.width / 2 - STYLE.margin, mark.height / 2 + STYLE.margin);
    plate.addChild(mark);
  }
  return plate;
}

function createButtons(message: ChatMessage): Node {
  const { progress, metha } = message.parseGift();
  const create = (key: string, accepted: boolean) =>
    new Button({
      ...STYLE.button,
      type: IMAGES.chat,
      text: Messages.get(key),
      textVariant: 'strict_black',
      onClicked: () => vandrel.chat.acceptGift(message, accepted),
    });
  const buttons = [
    progress || metha ? create('No', false) : undefined,
    create(progress ? 'Yes' : 'Accept', true),
  ];
  return createButtonRow(buttons, STYLE.padding);
}
