import type { FrameHandle } from '#engine';
import { vandrelEvents } from '../../core/vandrelEvents';
import type { RewardRecord } from '../../player/rewards/RewardRecord';
import type { BuildContext } from '../../scenes/prefabs/BuildContext';
import { MemberReader } from '../../scenes/prefabs/MemberReader';
import { resolveProperty } from '../../scenes/prefabs/references';
import { registerPrimitive } from '../../scenes/prefabs/registry';
import { PrizeBarComponent, type PrizeBarOptions } from './PrizeBarComponent';
import { RewardsListComponent, type RewardsListOptions } from './RewardsListComponent';

type Fields = Record<string, unknown>;

/** Prefabs name events, pictures and fonts. */
function readListOptions(given: Fields, context: BuildContext): RewardsListOptions {
  const options = Object.fromEntries(
    Object.entries(given).map(([name, value]) => [name, resolveProperty(value, context)]),
  ) as Fields & { iconBg?: Fields; textBg?: Fields; textDirection?: 'horizontal' | 'vertical' };
  const read = new MemberReader(options, context);
  const withImage = (plate?: Fields) =>
    plate && { ...plate, image: new MemberReader(plate, context).asset<FrameHandle>('image')! };
  const event = read.literal<keyof typeof vandrelEvents.EARN>('event');
  return {
    ...options,
    event: event && vandrelEvents.EARN[event],
    iconBg: withImage(options.iconBg),
    textBg: withImage(options.textBg),
    icons: read.icons('icons') as RewardsListOptions['icons'],
    font: read.font('font'),
    textDirection: options.textDirection && read.direction('textDirection'),
  };
}

registerPrimitive('rewardsList', {}, (description, context) => {
  const read = new MemberReader(description, context);
  const rewards = read.value<RewardRecord>('src') ?? {};
  return new RewardsListComponent(rewards, readListOptions(read.value('options') ?? {}, context));
});

registerPrimitive('prizeBar', {}, (description, context) => {
  const read = new MemberReader(description, context);
  return new PrizeBarComponent({
    reward: read.value('reward'),
    onCollect: read.handler('onCollect'),
    progressBar: read.value('progressBar'),
    prizePosition: read.value('prizePosition'),
    prize: read.literal<PrizeBarOptions['prize']>('prize'),
    canClick: read.literal('canClick'),
  });
});
