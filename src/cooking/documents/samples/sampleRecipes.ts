import { braisedBeef } from './braisedBeef';
import { grilledChicken } from './grilledChicken';
import { salmon } from './salmon';

/** One sample recipe for each kind of appliance. */
export const sampleRecipes: readonly object[] = [salmon, braisedBeef, grilledChicken];
