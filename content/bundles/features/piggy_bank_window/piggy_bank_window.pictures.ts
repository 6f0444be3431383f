/*
 * Makes a picture per glass stage, under the names getPicture builds.
 */
import { GLASS_STAGES, glassPig, pigPicture } from '../../../kit/pig';

export default Object.fromEntries(
  GLASS_STAGES.map((stage) => [`picture_${stage}`, pigPicture(glassPig(stage), 364)]),
);
