/** The toolkit as plugin scripts and the console see it, under `UI`. Inside the game, import from the files themselves. */
export { animateScale, type ScaleOptions } from '../media/animations/animateScale';
export * from './animations';
export * from './blur';
export { CheckBox, type CheckBoxOptions } from './CheckBox';
export { findNodes } from './findNodes';
export * from './fitting';
export { ImageFont } from './ImageFont';
export * from './images';
export * from './placement';
export * from './pointers';
export { ScrollBarContainer } from './scroll/ScrollBarContainer';
export {
  _setShaderUpdate,
  convertToGrayScale,
  convertToGrayShape,
  outlineSprite,
  toggleFlickering,
} from './shaderEffects';
export { needUpdateSizes, scaleSizes, scaleStyles, stableKeys, updateSizes } from './styles/scaling';
export * from './texts';
export { Button, type ButtonSettings } from './widgets/Button';
export { HelpButton } from './widgets/HelpButton';
export { LabelTTF } from './widgets/LabelTTF';
export { ThumbnailedSprite } from './widgets/ThumbnailedSprite';
