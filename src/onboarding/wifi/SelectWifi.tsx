import { withOvenScreen } from '../steps/withOvenScreen';
import { CookerOrHubSelectWifi } from './CookerOrHubSelectWifi';
import { OvenSelectWifi } from './OvenSelectWifi';

/** Lists the networks that the appliance hears. */
export const SelectWifi = withOvenScreen(OvenSelectWifi, CookerOrHubSelectWifi);
