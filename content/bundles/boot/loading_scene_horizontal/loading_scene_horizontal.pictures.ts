import { WIDE } from '../../../kit/loading';
import { loadingPictures } from '../../../kit/loadingBundle';

export default loadingPictures(WIDE);
