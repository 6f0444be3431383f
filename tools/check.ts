/** Types, format, rooms and content: all that `npm test` looks at before it runs a test. */
import { checkSources, tellTally } from './checkSources';

await checkSources();
tellTally();
