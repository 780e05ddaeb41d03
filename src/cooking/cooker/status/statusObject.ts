import type { StatusProps } from '@/devices/statusColors';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';

/** What a status depends on. */
export interface StatusInput extends StatusProps {
  /** The appliance's, where the user has several of its kind. */
  name?: string;
  /** Of the guided recipe that the appliance cooks for. */
  recipeName?: string;
  /** What this phone cooks that recipe with; empty when the recipe runs elsewhere. */
  gcConnectedDeviceId: string;
  /** Whether the user may end the cook. */
  showEndCook: boolean;
}

/** What the status banner says. An empty one is not drawn. */
export interface StatusObject {
  title?: string;
  /** Several texts take turns. */
  subtitle?: string | readonly string[];
  /** How long each of them stays; the banner has a usual time. */
  subtitleIntervalMs?: number;
  /** Of the button; without it there is none. */
  icon?: AnyIconName;
  loading?: boolean;
}
