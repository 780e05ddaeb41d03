import { withOvenScreen } from '../steps/withOvenScreen';
import { CookerOrHubUnlockWifi } from './CookerOrHubUnlockWifi';
import { OvenUnlockWifi } from './OvenUnlockWifi';

/** Step that asks for the password of the chosen network. */
export const UnlockWifi = withOvenScreen(OvenUnlockWifi, CookerOrHubUnlockWifi);
