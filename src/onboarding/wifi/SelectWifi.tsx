import { withOvenScreen } from '../steps/withOvenScreen';
import { CookerOrHubSelectWifi } from './CookerOrHubSelectWifi';
import { OvenSelectWifi } from './OvenSelectWifi';

/** Step that lists the networks in the appliance's range. */
export const SelectWifi = withOvenScreen(OvenSelectWifi, CookerOrHubSelectWifi);
