/*
 * Passes pigRules the glass pigs of stages 2 and 3.
 */
import { glassPig } from '../../../kit/pig';
import { pigRules } from '../../../kit/pigRules';

export default pigRules(glassPig(2), glassPig(3));
