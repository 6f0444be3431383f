/*
 * Passes pigRules the same two clay pigs the old window shows.
 */
import { clayPig } from '../../../kit/pig';
import { pigRules } from '../../../kit/pigRules';

export default pigRules(clayPig(), clayPig(true));
