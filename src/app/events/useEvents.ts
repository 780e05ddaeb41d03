import { useResumeSession } from './resumeSession';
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
 * Connects the app to events of the phone and of services. Only the root view calls this. The order matters: the start
 * actions come before any event. None of these hooks renders the root view again.
 */
export function useEvents(): void {
  useAppEvent();
  useAccountEvent();
  useCommandCenterEvent();
  useBluetoothEvent();
  useNetworkEvent();
  useSmartDeviceEvent();
  useThermometerEventProcessor();
  useResumeSession();
  useNotificationEvent();
  useLiveActivityEvent();
  useGlobalSubscription();
}
