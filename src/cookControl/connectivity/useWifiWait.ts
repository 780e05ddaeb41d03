import { useEffect, useState } from 'react';
import { ConnectionConfig } from '@/base/catalogue/statusCodes';
import type { ConnectionState } from './connectionConfig';

const WIFI_WAIT_MS = 10_000;

/**
 * Returns true while the app waits for the Wi-Fi of a hub that has just reconnected over Bluetooth. Wi-Fi usually
 * follows a moment later.
 */
export function useWifiWait(
  config: ConnectionConfig,
  { isBtConnected, isWifiConnected }: ConnectionState,
): boolean {
  const [isWaiting, setWaiting] = useState(false);
  const [wasBtConnected, setWasBtConnected] = useState(isBtConnected);
  if (isBtConnected !== wasBtConnected) {
    setWasBtConnected(isBtConnected);
    if (isBtConnected && config === ConnectionConfig.BLE_ONLY) setWaiting(true);
  }
  if (isWaiting && isWifiConnected) setWaiting(false);

  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(() => setWaiting(false), WIFI_WAIT_MS);
    return () => clearTimeout(timer);
  }, [isWaiting]);
  return isWaiting;
}
