import './nodeHooks';

export * from './AlignmentComponent';
export * from './alignments';
export * from './backgroundComponents';
export * from './EffectsComponent';
export * from './FullScreenComponent';
export * from './MaxScaleComponent';
export * from './Rebuildable';
export * from './Repeater';
export * from './Resizable';
export * from './ScaleComponent';
export * from './SpineSlotPositioning';
export * from './sizeComponents';
export * from './subtreeHooks';
export * from './TooltipComponent';
export * from './WithoutBgComponent';
