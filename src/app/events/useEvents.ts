import { useTakeUp } from './takeUp';
import { useAccountEvent } from './useAccountEvent';
import { useAppEvent } from './useAppEvent';
import { useBluetoothEvent } from './useBluetoothEvent';
import { useCommandCenterEvent } from './useCommandCenterEvent';
import { useGlobalSubscription } from './useGlobalSubscription';
import { useLiveActivityEvent } from './useLiveActivityEvent';
import { useNetworkEvent } from './useNetworkEvent';
import { useNotificationEvent } from './useNotificationEvent';
import { useSmartDeviceEvent } from './useSmartDeviceEvent';
import { useThermometerEventProcessor } from './useThermometerEventProcessor';

/**
 * Wires the running app to what happens around it; the root view calls it once. The order is that of the start: the
 * launch comes before anything can be heard. None of these hooks draws its caller again.
 */
export function useEvents(): void {
  useAppEvent();
  useAccountEvent();
  useCommandCenterEvent();
  useBluetoothEvent();
  useNetworkEvent();
  useSmartDeviceEvent();
  useThermometerEventProcessor();
  useTakeUp();
  useNotificationEvent();
  useLiveActivityEvent();
  useGlobalSubscription();
}
