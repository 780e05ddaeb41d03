import type { StatusProps } from '@/devices/statusColors';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';

/** Everything on which a status depends. */
export interface StatusInput extends StatusProps {
  /** The appliance's name. Only set if the user has several appliances of this kind. */
  name?: string;
  /** Name of the guided recipe that uses the appliance. */
  recipeName?: string;
  /** Id of the appliance that this phone uses for that recipe. Empty if the recipe runs on another phone. */
  gcConnectedDeviceId: string;
  /** Whether the user may end the cook. */
  showEndCook: boolean;
}

/** Content of the status banner. If empty, no banner is rendered. */
export interface StatusBannerContent {
  title?: string;
  /** Several texts are shown one after the other. */
  subtitle?: string | readonly string[];
  subtitleIntervalMs?: number;
  /** Icon of the button. Without it there is no button. */
  icon?: AnyIconName;
  loading?: boolean;
}
