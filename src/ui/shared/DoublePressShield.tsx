import { Shield } from '@/ui/design/controls/Shield';
import { useIsNew } from '@/ui/design/controls/useIsNew';

/**
 * Lies for a moment over a view that has come in the place of another. The second half of a double press on "Next" must
 * not press what stands there now, as "Start".
 */
export const DoublePressShield = () => useIsNew() && <Shield />;
