/*
 * Exports the sign-in skeleton just as the kit's helper builds it.
 */
import { signInSkeleton } from '../../../kit/signIn';

export default signInSkeleton();
