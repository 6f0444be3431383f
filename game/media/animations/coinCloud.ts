import {
  CallFunc,
  DelayTime,
  FadeIn,
  FadeOut,
  MoveBy,
  type Node,
  type Point,
  RemoveSelf,
  RotateBy,
  ScaleTo,
  Sequence,
  Spawn,
  Sprite,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { vandrel } from '../../vandrel';
import { CollectAnimation } from '../actions/CollectAnimation';
import { CoinCloud, type CoinRing, STANDART_ANIMATIONS } from '../animationStyles';
import { type FlightTarget, findTarget } from './collecting';
import { getMovingLayer } from './movingLayer';
import { createOneShot } from './skeletons';

export interface CoinCloudOptions {
  cloudSize?: (typeof CoinCloud)[keyof typeof CoinCloud];
  target?: FlightTarget;
  /** The amount that is shown; the number of coins is that of the cloud. */
  reward?: number;
}

const BURST_SECONDS = 0.4;
const FLIGHT_SECONDS = 0.5;

/** Coins burst out of a node and fly to the coin counter, one after the other. */
export function coinCloud(node: Node, options: CoinCloudOptions = {}): Sequence {
  const { cloudSize = CoinCloud.SMALL, reward } = options;
  const style = STANDART_ANIMATIONS.coinCloud;
  const rings = style.coins[cloudSize];
  if (!rings) throw new Error(`No coin cloud of size ${cloudSize}`);
  const target = findTarget(options.target ?? ['rewardHard', 'hard']);
  return new Sequence([
    new CallFunc(() => {
      const sparks = createOneShot(bundles.animations_library!.jsons.coins_reward_json!);
      node.addChild(sparks);
      sparks.setAlignment(style.sparks.position);
    }),
    ...(reward ? [new CallFunc(() => showAmount(node, reward, style.showTextTime[cloudSize]!))] : []),
    new CallFunc(() => {
      const coins = rings.flatMap((ring) => burst(node, ring));
      coins.sort((one, other) => one.x - other.x);
      for (const [index, coin] of coins.entries()) collect(coin, index, target, reward);
    }),
  ]);
}

function showAmount(node: Node, reward: number, seconds: number): void {
  const { scale, position } = STANDART_ANIMATIONS.coinCloud.text;
  const { UI, styles } = vandrel;
  const text = UI.generateTTFText(`+${reward}`, styles.FONTS.COINS_REWARD_TEXT!);
  text.setAnchorPoint(0.5, 0.5);
  text.setScale(scale / 2);
  text.setOpacity(0);
  node.addChild(text, 1);
  text.setPosition(text.positionFromAlignment(position) as Point);
  text.replaceParentSamePlace(getMovingLayer());
  text.runAction(
    new Sequence(new FadeIn(0.2), new ScaleTo(seconds, scale), new FadeOut(0.2), new RemoveSelf()),
  );
}

/** The coins of one ring, on their way out. */
function burst(node: Node, { radiusX, radiusY, count, scale, baseAngle = 0 }: CoinRing): Sprite[] {
  const layer = getMovingLayer();
  const randomly = () => 0.75 + 0.5 * Math.random();
  return Array.from({ length: count }, (_, index) => {
    const coin = new Sprite(bundles.animations_library!.frames.animations_coin!);
    const angle = (2 * Math.PI * index) / count + (baseAngle * Math.PI) / 180;
    const x = radiusX * Math.cos(angle) * randomly();
    const y = radiusY * Math.sin(angle) * randomly();
    coin.setRotation(120 * (Math.random() - 0.5));
    coin.setScale(0);
    coin.setPosition(node.width / 2 + x, node.height / 2 + y);
    node.addChild(coin);
    coin.replaceParentSamePlace(layer);
    coin.runAction(
      new Spawn(new MoveBy(BURST_SECONDS, { x: 0.2 * x, y: 0.2 * y }), new ScaleTo(BURST_SECONDS, scale)),
    );
    return coin;
  });
}

function collect(coin: Sprite, index: number, target: Node, reward: number | undefined): void {
  const { aims } = vandrel;
  coin.runAction(
    new Sequence([
      new DelayTime(BURST_SECONDS + 0.01 * index),
      new CallFunc(() => aims.showTarget(target)),
      new Spawn(
        new CollectAnimation(FLIGHT_SECONDS, target, { jump: true }),
        new RotateBy(FLIGHT_SECONDS, 180),
      ),
      ...(index === 0 ? [new CallFunc(() => aims.animateTarget(target, reward))] : []),
      new RemoveSelf(),
    ]),
  );
}
