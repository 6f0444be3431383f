/** The connector's script for a portal's page. */
import './portals';
import './page';
