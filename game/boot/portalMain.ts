/** The game script for a portal's page. */
import './main';
import '../social/platform/portals';
