import { withOvenScreen } from '../steps/withOvenScreen';
import { CookerOrHubOtherNetwork } from './CookerOrHubOtherNetwork';
import { OvenOtherNetwork } from './OvenOtherNetwork';

/** Step in which the user enters a network that the appliance hasn't found. */
export const OtherNetwork = withOvenScreen(OvenOtherNetwork, CookerOrHubOtherNetwork);
