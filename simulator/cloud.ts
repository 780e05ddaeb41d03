import type { Appliance } from './appliances/appliance.ts';
import type { PhoneEnvironment } from './control/phoneEnvironment.ts';
import type { Store } from './store.ts';

/** The parts of the simulator that the cloud's services may use. */
export interface Cloud {
  readonly store: Store;
  /** Current time in the cloud, in ms. */
  readonly now: () => number;
  /** Address of the simulator, for links to it. */
  readonly url: string;
  /** Minimum number of nodes in each preset tree. 0 uses the sample presets unchanged. */
  readonly presetNodes: number;
  /** Number of components in the home feed. 0 uses the sample feed unchanged. */
  readonly feedComponents: number;
  /** Number of recipes that a search can find. 0 uses the sample recipes unchanged. */
  readonly recipeCount: number;
  readonly kitchen: { all(): Appliance[] };
  /** The phones that receive push messages. */
  readonly phones: Pick<PhoneEnvironment, 'change'>;
}
