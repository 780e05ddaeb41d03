import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { COOKER, HUB, OVEN } from '../../simulator/services/appliances';
import { startHomeSimulation } from './soak/homeSimulation';

const ids = { cooker: COOKER, hub: HUB, oven: OVEN };
export type ApplianceKind = keyof typeof ids;

/** Starts Ann's app without its screens, and plugs in her first appliance. */
export async function startWithNewAppliance(kind: ApplianceKind) {
  const home = await startHomeSimulation(() => 0.5, { hasAppliances: false });
  const { cloud, dispatch, getState, pass } = home;
  const deviceId = ids[kind];
  const appliance = cloud.kitchen.find(deviceId);
  appliance.setConnectivity({ isPluggedIn: true });
  await pass(3);
  const requests = () => getState().Bluetooth;

  async function findPeripheral(id = deviceId) {
    dispatch(actions.scanForDevice({ deviceId: id }));
    await pass(4);
    const { peripheral } = requests().scanForDeviceState?.data ?? {};
    if (!peripheral) throw new Error('Bluetooth does not find the appliance');
    return peripheral;
  }

  /** Waits until the latest request with this name has ended. Returns its state and how many seconds it took. */
  async function end(
    name: 'checkIfAvailableAndConnect' | 'initializeWifiSetup' | 'registerDevice' | 'connectToCloud',
  ) {
    const begin = Date.now();
    while (requests()[`${name}State`]?.loading !== false) await pass(0.5);
    return { ...requests()[`${name}State`], seconds: (Date.now() - begin) / 1000 };
  }

  async function pair() {
    dispatch(actions.checkIfAvailableAndConnect({ peripheral: await findPeripheral() }));
    return await end('checkIfAvailableAndConnect');
  }

  /**
   * Pairs the appliance and requests the list of Wi-Fi networks in its range. A hub must be registered before this
   * request.
   */
  async function learnNetworks() {
    await pair();
    if (kind === 'hub') {
      dispatch(actions.registerDevice({ deviceId }));
      await end('registerDevice');
    }
    dispatch(actions.initializeWifiSetup({ deviceId }));
    await end('initializeWifiSetup');
  }

  /**
   * Returns what is left of the Bluetooth connection: the phone's stored pairings, and whether the appliance is still
   * connected.
   */
  const trace = () => ({ bonds: [...cloud.radio.bonds], hasPhone: cloud.radio.hasPhone(deviceId) });

  return { ...home, deviceId, appliance, requests, find: findPeripheral, end, pair, learnNetworks, trace };
}
