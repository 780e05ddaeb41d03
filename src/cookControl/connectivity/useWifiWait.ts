import { useEffect, useState } from 'react';
import { ConnectionConfig } from '@/base/catalogue/statusCodes';
import type { Links } from './connectionConfig';

const WIFI_WAIT_MS = 10_000;

/** A hub that has just come back over Bluetooth mostly has its Wi-Fi a moment later: true while that is awaited. */
export function useWifiWait(config: ConnectionConfig, { isBtConnected, isWifiConnected }: Links): boolean {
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
