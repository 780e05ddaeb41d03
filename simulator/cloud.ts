import type { Appliance } from './appliances/appliance.ts';
import type { PhoneWorld } from './control/phoneWorld.ts';
import type { Store } from './store.ts';

/** What each of the maker's services may use. */
export interface Cloud {
  readonly store: Store;
  /** The cloud's clock, in ms. */
  readonly now: () => number;
  /** Its own address, for links that lead back to it. */
  readonly url: string;
  /** How many nodes each tree of the presets has at least; the sample's own number when it is 0. */
  readonly presetNodes: number;
  /** How many components the home feed has; the sample's own number when it is 0. */
  readonly feedComponents: number;
  /** How many recipes a search can find; the cookbook's own number when it is 0. */
  readonly recipeCount: number;
  /** The appliances that people have at home. */
  readonly kitchen: { all(): Appliance[] };
  /** Messages reach people there. */
  readonly phones: Pick<PhoneWorld, 'change'>;
}
