import { whenIdle } from '@/base/whenIdle';

/**
 * Replaces the web library's `requestIdleCallback`. Lists use it to render the rows after their first ones. The
 * original waits forever on a page that is always busy, for example on a slow phone during a cook. Lists would then end
 * early, and never load their next page.
 */
export default whenIdle;
