import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { COOKER, HUB, OVEN } from '../../simulator/services/appliances';
import { openHome } from './soak/home';

const ids = { cooker: COOKER, hub: HUB, oven: OVEN };
export type Kind = keyof typeof ids;

/** Ann's app without its screens, and her first appliance, which she has just plugged in. */
export async function unpack(kind: Kind) {
  const home = await openHome(() => 0.5, { isFurnished: false });
  const { cloud, dispatch, getState, pass } = home;
  const deviceId = ids[kind];
  const appliance = cloud.kitchen.find(deviceId);
  appliance.place({ isPluggedIn: true });
  await pass(3);
  const requests = () => getState().Bluetooth;

  async function find(id = deviceId) {
    dispatch(actions.scanForDevice({ deviceId: id }));
    await pass(4);
    const { peripheral } = requests().scanForDeviceState?.data ?? {};
    if (!peripheral) throw new Error('The appliance is not heard');
    return peripheral;
  }

  /** Lets time pass until the latest request of that name has ended, and gives it with the seconds that it took. */
  async function end(
    name: 'checkIfAvailableAndConnect' | 'initializeWifiSetup' | 'registerDevice' | 'connectToCloud',
  ) {
    const begin = Date.now();
    while (requests()[`${name}State`]?.loading !== false) await pass(0.5);
    return { ...requests()[`${name}State`], seconds: (Date.now() - begin) / 1000 };
  }

  async function pair() {
    dispatch(actions.checkIfAvailableAndConnect({ peripheral: await find() }));
    return await end('checkIfAvailableAndConnect');
  }

  /** Pairs, and has the appliance tell which networks it hears. A hub is registered before that. */
  async function learnNetworks() {
    await pair();
    if (kind === 'hub') {
      dispatch(actions.registerDevice({ deviceId }));
      await end('registerDevice');
    }
    dispatch(actions.initializeWifiSetup({ deviceId }));
    await end('initializeWifiSetup');
  }

  /** Also what the phone's Bluetooth still has of the appliance. */
  const trace = () => ({ bonds: [...cloud.radio.bonds], hasPhone: cloud.radio.hasPhone(deviceId) });

  return { ...home, deviceId, appliance, requests, find, end, pair, learnNetworks, trace };
}
