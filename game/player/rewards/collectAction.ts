/*
 * Builds the action that takes a reward from its source to its counter. collectAction puts the
 * steps in order: delta, delay, start effect, flight, callback. createFlight finds source and
 * target, settles the kind of flight and passes both on as a Flight to the function for that kind.
 * Paying out is not done here; the reward only hears through onAnimationFinished that its flight
 * is over.
 */
import { type Action, CallFunc, DelayTime, director, Node, Sequence, type Sprite } from '#engine';
import type { TargetNode } from '../../hud/aims/Aims';
import { animateCollect } from '../../media/animations/collecting';
import { getMovingNode } from '../../media/runningScene';
import { FONTS, type FontStyle } from '../../ui/styles/fonts';
import { vandrel } from '../../vandrel';
import { FLIGHTS } from './flightKinds';
import { burstCollect, jumpCollectIcons } from './iconFlights';
import type { CollectRewardOptions, Reward } from './Reward';
import { isEmptyAmount } from './RewardType';

declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    flyToRewardBoxEffect: string;
    expFlyFinishEffect: string;
  }
}

/**
 * Without such a skin the font is undefined, and showDelta is called without one.
 */
declare module '../../ui/styles/fonts' {
  interface Fonts {
    /** Only a skin brings it. */
    SCENE_ANIMATE_DELTA_TEXT?: FontStyle;
  }
}

/** A node, or a model that hands out its view for as long as it has one. */
export type FlightSource = Node | { onGetView(): unknown };

/**
 * The source is already resolved to a node, and options.effect already holds the effect that
 * createFlight chose.
 */
export interface Flight {
  reward: Reward;
  source: Node;
  target: TargetNode;
  options: CollectRewardOptions;
}

/** Counters that have an effect of their own. */
const CURRENCIES = ['hard', 'soft', 'exp', 'worker', 'wands'];

/** Everything from the start of a reward's flight to its landing, as one action for any node. */
export function collectAction(
  reward: Reward,
  source?: FlightSource,
  options: CollectRewardOptions = {},
): Action {
  const end = new CallFunc(() => options.callback?.());
  // Nothing to show: the callback still runs, but without delay, effect or flight.
  if (isEmptyAmount(reward.getAmount())) return end;
  const { deltaSource, delay = 0 } = options;
  const steps: Action[] = [];
  if (deltaSource) steps.push(new CallFunc(() => showDeltaOverSource(reward, deltaSource)));
  // The option is in milliseconds, the action in seconds: 500 waits 0.5.
  steps.push(new DelayTime(delay / 1000));
  const startEffect = reward.descriptor.getStartReceiveRewardEffect(reward.value);
  if (startEffect) steps.push(vandrel.effects.fireAction(startEffect));
  // Built now, not when the sequence gets here. Source and target are looked up at this moment,
  // and hidden icons may already be added to the layer.
  const flight = createFlight(reward, source, options);
  if (flight) steps.push(flight, new CallFunc(() => reward.onAnimationFinished()));
  return new Sequence([...steps, end]);
}

/**
 * Used when the delta belongs at the source; the flights then suppress the one at the counter, or
 * it would appear twice.
 */
function showDeltaOverSource(reward: Reward, source: Node): void {
  const amount = reward.getAmount() as number | string;
  const icon = reward.getSmallIcon() as Sprite;
  vandrel.aims.showDelta(amount, source, { icon, type: reward.type, font: FONTS.SCENE_ANIMATE_DELTA_TEXT });
}

/**
 * A model may have lost its view, so whatever is not a node counts as no source.
 */
function findView(source?: FlightSource): Node | undefined {
  const view = source instanceof Node ? source : source?.onGetView();
  return view instanceof Node ? view : undefined;
}

function createFlight(
  reward: Reward,
  given: FlightSource | undefined,
  options: CollectRewardOptions,
): Action | undefined {
  const source = findView(given);
  // The running scene stands in for a missing counter. It need not have an aim, hence the optional
  // access below.
  const target: TargetNode = reward.findTarget(source) ?? director.getRunningScene()!;
  // The caller's choice wins over the reward kind's, and that over the counter's. Hard currency
  // normally hops, but with flyingAnimation 6 it bursts.
  const kind =
    options.flyingAnimation ??
    reward.descriptor.flyingAnimation ??
    target.aim?.flyingAnimation ??
    FLIGHTS.COLLECT;
  const effect = options.effect ?? reward.descriptor.getFlyEffect(reward.value) ?? usualEffect(target);
  const flight: Flight | undefined = source && { reward, source, target, options: { ...options, effect } };
  const replacement = target.aim?.replaceAnimations?.[kind];
  // Holds only if the caller gave the node itself; a view obtained from a model keeps the usual
  // flight.
  if (flight && replacement && given === source) return replacement(flight);
  // This kind and NONE come before the check for a flight, because they also work without a
  // source.
  if (kind === FLIGHTS.CUSTOM) return customCollect(reward, source);
  if (kind === FLIGHTS.NONE) {
    return new CallFunc(() => {
      if (!options.keepSource) source?.setVisible(false);
    });
  }
  if (!flight) return undefined;
  if (kind === FLIGHTS.JUMP_COLLECT) return jumpCollectIcons(flight);
  if (kind === FLIGHTS.BURST) return burstCollect(flight);
  // SPAWN_UNITS and SPAWN_CARDS end here as undefined, so collectAction goes straight to the
  // callback.
  return kind === FLIGHTS.COLLECT ? collectSource(flight) : undefined;
}

function usualEffect({ aim }: TargetNode): string | undefined {
  const types = aim?.types ?? [];
  // Checked first, so a counter that lists both 'default' and a currency gets the reward box
  // effect.
  if (types.includes('default')) return vandrel.skins.getSlot('flyToRewardBoxEffect');
  if (types.some((type) => CURRENCIES.includes(type))) return undefined;
  return vandrel.skins.getSlot('expFlyFinishEffect');
}

/** The shown node itself flies. */
function collectSource({ source, target, options }: Flight): Action {
  const { path, effect, spawnHaptic, collectHaptic, deltaSource } = options;
  const haptics = { spawnHaptic, collectHaptic };
  const flight = animateCollect(source, target, {
    path,
    effect,
    ...haptics,
    adjustToTarget: true,
    removeOnFinish: true,
  });
  // The flight runs on the source, while the sequence around it may run on any node and just waits
  // as long. A source that has left the scene does not fly, but the counter still reacts.
  const start = () => {
    source.stopAllActions();
    if (source.running) source.runAction(flight);
  };
  const withoutDelta = options.withoutDelta || Boolean(deltaSource);
  return new Sequence([
    new CallFunc(start),
    new DelayTime(flight.getDuration()),
    new CallFunc(() => vandrel.aims.animateTarget(target, { delta: 1, withoutDelta })),
  ]);
}

/** With the view of the levels' room. */
function customCollect(reward: Reward, source?: Node): Action {
  // Created and added when the action is built, so its duration can be read for the delay below.
  const view = new vandrel.CustomRewardView(reward, 0);
  getMovingNode(source)!.addChild(view);
  return new Sequence([
    new CallFunc(() => view.collectAnimate()),
    new DelayTime(view.getAnimationDuration()),
  ]);
}
