/** The app has no ads that ask for this consent, and goes without this file. */
import { vandrel } from '../../../vandrel';
import { UETConsentWindow } from './UETConsentWindow';

vandrel.UETConsentWindow = UETConsentWindow;
