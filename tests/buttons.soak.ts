/** Presses every control behind every "go to" entry: `npm run soak -- buttons`, with `-t Shop` for one heading. */
import { testEveryButton } from './everyButton';

testEveryButton(0);
