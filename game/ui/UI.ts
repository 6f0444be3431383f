/** The toolkit as plugin scripts and the console see it, under `UI`. Inside the game, import from the files themselves. */
export { animateScale, type ScaleOptions } from '../media/animations/animateScale';
export * from './animations';
export * from './images';
export * from './input/pointers';
export * from './layout/debugBorder';
export { findNodes } from './layout/findNodes';
export * from './layout/fitting';
export * from './layout/placement';
export { ScrollBarContainer } from './scroll/ScrollBarContainer';
export { ZoomAction } from './scroll/ZoomAction';
export { ZoomHandler } from './scroll/ZoomHandler';
export * from './shaders/blur';
export {
  _setShaderUpdate,
  convertToGrayScale,
  convertToGrayShape,
  outlineSprite,
  toggleFlickering,
} from './shaders/shaderEffects';
export { needUpdateSizes, scaleSizes, scaleStyles, stableKeys, updateSizes } from './styles/scaling';
export { ImageFont } from './text/ImageFont';
export * from './text/texts';
export { Avatar, type AvatarImage, type AvatarOptions } from './widgets/Avatar';
export { Button, type ButtonSettings } from './widgets/Button';
export { CheckBox, type CheckBoxOptions } from './widgets/CheckBox';
export { HelpButton } from './widgets/HelpButton';
export { LabelTTF } from './widgets/LabelTTF';
export { ThumbnailedSprite } from './widgets/ThumbnailedSprite';
export { Tooltip, type TooltipOptions } from './widgets/Tooltip';
