/*
 * Starts watchCommands on the store once, when the component mounts.
 */
import { useEffect } from 'react';
import { watchCommands } from '@/devices/protocol/watchCommands';
import { getStore } from '@/state/access/store';

export function useCommandCenterEvent(): void {
  useEffect(() => watchCommands(getStore()), []);
}
