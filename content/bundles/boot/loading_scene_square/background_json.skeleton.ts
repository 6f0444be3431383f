import { SQUARE } from '../../../kit/loading';
import { loadingSkeleton } from '../../../kit/loadingBundle';

export default loadingSkeleton(SQUARE);
