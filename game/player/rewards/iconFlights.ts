/*
 * Sends several small icons from a reward's source to its counter, either hopping out one by one
 * or bursting out together. Both ways create hidden icons on the moving layer, build one sequence
 * per icon and let runAll start them together. The first icon to finish makes the counter react
 * for all of them, and each icon removes itself at its end. The returned action lasts as long as
 * the slowest icon, so steps queued after it wait for the last landing.
 */
import {
  type Action,
  CallFunc,
  DelayTime,
  easeIn,
  MoveTo,
  type Node,
  RemoveSelf,
  ScaleTo,
  Sequence,
  Show,
  Spawn,
} from '#engine';
import { bundles } from '../../bundles/catalogue';
import { PseudoRandom } from '../../core/PseudoRandom';
import { CollectAnimation } from '../../media/actions/CollectAnimation';
import { ReplaceParent } from '../../media/actions/ReplaceParent';
import { jumpCollect } from '../../media/animations/collecting';
import { getMovingNode } from '../../media/runningScene';
import { Spine } from '../../media/Spine';
import { vandrel } from '../../vandrel';
import type { Flight } from './collectAction';

declare module '../../hud/skins/SkinManager' {
  interface SkinSlots {
    jumpCollectEffect: string;
  }
}

/**
 * Factors on the icon's own scale, not absolute sizes: an icon scaled 0.8 starts at 0.4 and flies
 * at 0.64.
 */
const JUMP_SCALES = { begin: 0.5, flying: 0.8 };

/** Hidden on the layer above the windows, at the source's place; the first ones lie above the others. */
function createIcons({ reward, source, options }: Flight): Node[] {
  const layer = getMovingNode(source)!;
  return Array.from({ length: reward.getFlyingAmount() }, (_, index) => {
    // Only an explicit false asks for the large icon; leaving the option out means small.
    const icon = options.small === false ? reward.getIcon(true) : reward.getSmallIcon(true);
    icon.setVisible(false);
    // Gives 1, 0.5, 0.33 and so on, so earlier icons have the higher order.
    layer.addChild(icon, 1 / (1 + index));
    // Comes after addChild, so the icon has a parent when its place relative to the source is
    // worked out.
    icon.setPosition(icon.getRelativeCoordinates(source));
    return icon;
  });
}

/** Each icon runs its own steps, since it leaves the screen at their end. */
function runAll(icons: readonly Node[], actions: readonly Action[], first: Action[] = []): Action {
  // The 0 matters for an empty list, where Math.max alone gives -Infinity. Durations of 1.2 and
  // 1.5 give 1.5.
  const longest = Math.max(0, ...actions.map((action) => action.getDuration()));
  const start = new CallFunc(() => {
    // Both lists must have the same order and length.
    for (const [index, icon] of icons.entries()) icon.runAction(actions[index]!);
  });
  return new Sequence([...first, start, new DelayTime(longest)]);
}

function widthOnScreen(node: Node): number {
  return node.getGlobalBoundingBox().width;
}

/** Once for all icons: the counter swells, and counts what has come. */
function animateTarget({ reward, target, options }: Flight, count: number): CallFunc {
  // The counter gets the number of icons as delta and the whole amount, so this must run once per
  // flight and not once per icon.
  const { deltaSource, showSparks } = options;
  const withoutDelta = options.withoutDelta || Boolean(deltaSource);
  return new CallFunc(() => {
    vandrel.aims.showTarget(target);
    vandrel.aims.animateTarget(target, {
      delta: count,
      amount: reward.getAmount(),
      withoutDelta,
      showSparks,
    });
  });
}

/** Small icons hop out of the source one after the other, land, and fly to the counter. */
export function jumpCollectIcons(flight: Flight): Action {
  const { source, target, options } = flight;
  const { begin, flying } = JUMP_SCALES;
  // finalScale follows the flyingScale already settled: passing only flyingScale 0.6 makes both
  // 0.6.
  const { beginScale = begin, flyingScale = flying, finalScale = flyingScale, timeScale = 1 } = options;
  const { spawnHaptic, landHaptic, collectHaptic, jumpSide } = options;
  const icons = createIcons(flight);
  const actions = icons.map((icon, index) => {
    // Read before setScale changes it, since the jump's scale is also based on the original.
    const { scaleX: scale } = icon;
    icon.setScale(scale * beginScale);
    // Offsets spread the landing places: four icons get 0, 0.25, 0.5 and 0.75. On arrival an icon
    // shrinks to the counter's width but is not enlarged past finalScale: a counter 40 wide and an
    // icon of 100 give 0.4.
    const jump = jumpCollect(icon, target, {
      spawnHaptic,
      landHaptic,
      collectHaptic,
      jumpSide,
      timeScale,
      jumpScale: scale * flyingScale,
      jumpOffset: index / icons.length,
      collectScale: Math.min(widthOnScreen(target) / icon.width, finalScale),
      collectSoundEffect: options.effect,
      jumpCollectEffect: vandrel.skins.getSlot('jumpCollectEffect'),
    });
    // The first leaves at once. With draws from 0 up to 1 the second waits 0.1 to 0.2 seconds and
    // the third 0.2 to 0.3, so the random part does not change their order.
    const wait = index ? (0.1 * index + 0.1 * PseudoRandom.mathRandom()) * timeScale : 0;
    const isFirst = index === 0;
    return new Sequence([
      new DelayTime(wait),
      new Show(),
      ...(options.keepSource === false ? [new CallFunc(() => source.setVisible(false))] : []),
      jump,
      ...(isFirst ? [animateTarget(flight, icons.length)] : []),
      new RemoveSelf(),
    ]);
  });
  return runAll(icons, actions);
}

const BURST = { near: 20, far: 100, seconds: 0.25, swell: 1.1, flightSeconds: 0.5 };

/** Icons burst out of the source downwards, hang for a moment, and fly to the counter. */
export function burstCollect(flight: Flight): Action {
  const { source, target, options } = flight;
  const icons = createIcons(flight);
  // The counter's layer may differ from the source's, so each icon changes its parent just before
  // it flies there.
  const layer = getMovingNode(target)!;
  const actions = icons.map((icon, index) => {
    // Makes the icon as wide as the source looks: a source of 120 and an icon of 60 give 2.
    const scale = widthOnScreen(source) / icon.width;
    const { x, y } = icon.getPosition();
    // Between -π and 0, where the sine is not positive, so icons do not go upwards.
    const angle = (PseudoRandom.mathRandom() - 1) * Math.PI;
    const at = (distance: number) => ({
      x: x + distance * Math.cos(angle),
      y: y + distance * Math.sin(angle),
    });
    icon.setScale(scale);
    icon.setPosition(at(BURST.near));
    // Ends 20 to 120 away from the source's centre, on the same ray as the start at 20.
    const outwards = new MoveTo(BURST.seconds, at(BURST.near + BURST.far * PseudoRandom.mathRandom()));
    const endScale = Math.min(widthOnScreen(target) / icon.width, 1);
    // The pause grows by 0.1 per icon (0.3, 0.4, 0.5), so they reach the counter in turn and index
    // 0, which triggers it, lands first.
    return new Sequence([
      new Show(),
      ...(options.effect ? [vandrel.effects.fireAction(options.effect)] : []),
      new Spawn([outwards, new ScaleTo(BURST.seconds, BURST.swell * scale)]),
      new DelayTime(0.3 + 0.1 * index),
      new ReplaceParent(layer),
      new CallFunc(() => vandrel.aims.showTarget(target)),
      new Spawn([
        new CollectAnimation(BURST.flightSeconds, target, { straight: true }).easing(easeIn(2)),
        new ScaleTo(BURST.flightSeconds, endScale),
      ]),
      ...(index ? [] : [animateTarget(flight, icons.length)]),
      new RemoveSelf(),
    ]);
  });
  // Runs before the icons start. The sparks take their place from the source first, and only then
  // may it be hidden.
  const spark = new CallFunc(() => {
    showSparks(source);
    if (options.keepSource === false) source.setVisible(false);
  });
  return runAll(icons, actions, [spark]);
}

function showSparks(source: Node): void {
  const json = bundles.animations_library?.jsons.sparks_json;
  if (!json) return;
  const sparks = new Spine(json);
  // Order -1 puts the sparks behind the icons, whose orders are above 0.
  getMovingNode(source)!.addChild(sparks, -1);
  sparks.setPosition(sparks.getRelativeCoordinates(source));
  sparks.setSkin('yellow');
  sparks.setAnimation(0, 'single', false);
  sparks.setCompleteListenerRemove();
}
