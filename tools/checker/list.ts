/** Lists what the content lacks: `npx tsx tools/checker/list.ts [part of a line]`. */
import { checkContent } from './index';

const [part = ''] = process.argv.slice(2);
const faults = (await checkContent()).filter((fault) => fault.includes(part));
console.log(faults.length ? faults.join('\n') : 'Nothing is missing.');
