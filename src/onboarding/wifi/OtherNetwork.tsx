import { withOvenScreen } from '../steps/withOvenScreen';
import { CookerOrHubOtherNetwork } from './CookerOrHubOtherNetwork';
import { OvenOtherNetwork } from './OvenOtherNetwork';

/** Takes a network that the appliance doesn't hear by its name. */
export const OtherNetwork = withOvenScreen(OvenOtherNetwork, CookerOrHubOtherNetwork);
