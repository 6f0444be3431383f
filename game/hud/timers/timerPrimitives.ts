import type { AlignmentRule, FrameHandle, Size } from '#engine';
import type { NodeDescription } from '../../scenes/prefabs/BuildContext';
import { MemberReader } from '../../scenes/prefabs/MemberReader';
import { registerPrimitive } from '../../scenes/prefabs/registry';
import { CountDown } from './CountDown';
import { type CountDownModel, type CountDownStyle, CountDownView } from './CountDownView';
import { Timer } from './Timer';

registerPrimitive('timer', {}, (description, context) => {
  const read = new MemberReader(description, context);
  const timer = new Timer(read.value('timeLeft') ?? 0, read.handler('onFinish'), {
    timerBg: read.asset<never>('src'),
    timerIcon: read.asset<never>('timerIcon'),
    iconScale: read.literal('iconScale'),
    font: read.font('font'),
    timerPosition: read.literal('timerPosition'),
    margin: read.literal('margin'),
    timerEndText: read.text('timerEndText'),
    width: read.literal('width'),
    showHours: read.literal('showHours'),
  });
  const box = read.literal<[width: number, height: number]>('fitTo');
  if (box) timer.fitTo(...box);
  return timer;
});

registerPrimitive('countdown', {}, (description, context) => {
  const read = new MemberReader(description, context);
  const onFinish = read.handler<(view: CountDownView) => void>('onFinish');
  const model =
    read.value<CountDownModel>('model') ??
    new CountDown(read.value('timeLeft') ?? 0, { onFinish: () => onFinish?.(view) });
  const view = new CountDownView(model, readStyle(read), { timerEndText: read.text('timerEndText') });
  const box = read.value<Partial<Size>>('fitTo');
  if (box) view.fitTo(box.width, box.height);
  return view;
});

function readStyle(read: MemberReader): CountDownStyle {
  const icon = read.asset<FrameHandle>('icon');
  const plate = read.literal<NodeDescription>('background');
  const readPlate = plate && new MemberReader(plate, read.context);
  return {
    font: read.font('font'),
    showHours: read.literal('showHours'),
    timerPosition: read.literal<AlignmentRule>('timerPosition'),
    icon: icon && { frame: icon, scale: read.value('iconScale') },
    background: readPlate && {
      width: readPlate.value('width'),
      height: readPlate.value('height'),
      frame: readPlate.asset<FrameHandle>('frame')!,
    },
    dimensions: read.value('dimensions'),
  };
}
