/*
 * Makes the row's prefab with KingsCupTableRowViewPropertySource as its source of pictures.
 */
import { rowPrefab } from './rowPrefab';

export default rowPrefab('KingsCupTableRowViewPropertySource');
