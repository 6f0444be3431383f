/** The game script for a portal's page, with all that the app never needs. */
import './main';
import '../social/friends/portals';
import '../social/platform/portals';
import '../features/variants';
import '../levels/variants';
import '../shop/purchases/portals';
import '../system/legal/portals';
import '../words/variants';
