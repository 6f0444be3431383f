import type { NodeDescription } from '../scenes/prefabs/BuildContext';
import { MemberReader } from '../scenes/prefabs/MemberReader';
import { registerPrimitive } from '../scenes/prefabs/registry';
import { Attention } from './Attention';
import { ScaledProgressBar } from './bars/ScaledProgressBar';

registerPrimitive(
  'attention',
  {},
  (description, context) =>
    new Attention({ image: new MemberReader(description, context).asset<never>('src') }),
);

registerPrimitive('scaledProgressBar', {}, (description, context) => {
  const read = new MemberReader(description, context);
  const text = read.value<NodeDescription>('barText');
  const readText = text && new MemberReader(text, context);
  const bar = new ScaledProgressBar({
    progress: read.asset<never>('progress'),
    background: read.asset<never>('background'),
    barText: readText && { ...text, icons: readText.icons('icons'), font: readText.font('font') },
  });
  const [length, goal, percentage] = ['length', 'goal', 'percentage'].map((name) => read.value<number>(name));
  if (length) bar.setLength(length);
  if (goal !== undefined) bar.setGoal(goal);
  if (percentage !== undefined) bar.setPercentage(percentage);
  return bar;
});
