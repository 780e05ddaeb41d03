import { useEffect } from 'react';
import { getStore } from '@/state/access/store';
import { commandCenterActionCreators } from '@/state/commandCenter/actions';
import { commandObjSelector } from '@/state/commandCenter/selectors';
import type { CommandObj } from '@/state/commandCenter/types';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import type { DeviceMap, DeviceRecord } from '@/state/device/types';
import { watchState } from './watchState';

const lastCommandId = (device: DeviceRecord | undefined) => device?.last_command?.id;

const idOf = ({ commandId, command_id }: CommandObj) => commandId || command_id;
const deviceIdOf = ({ device_id, deviceId }: CommandObj) => device_id || deviceId;
const deadlineOf = ({ timestamp, waitDuration }: CommandObj) => timestamp + waitDuration;

/** Ends each pending command: when its cooker reports it as done, or at its time limit. Answers how to stop. */
export function watchCommands(store: ReturnType<typeof getStore>): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;

  // What has no id can't be taken off the list.
  const getPending = () => commandObjSelector(store.getState()).filter(idOf);

  function end(command: CommandObj, success: boolean): void {
    const { callback, timestamp, waitDuration } = command;
    const commandId = idOf(command) ?? '';
    const deviceId = deviceIdOf(command);
    const message = success
      ? `CommandId of ${commandId} was resolved in ${Date.now() - timestamp} ms.`
      : `More than the specified ${waitDuration} ms have passed, but the unit has not responded.`;
    // First off the list: what the callback dispatches must not end the command a second time.
    store.dispatch(commandCenterActionCreators.removeCommandObj(commandId));
    if (deviceId) callback?.({ success, waitDuration, commandId, deviceId, message });
  }

  function endExpired(): void {
    for (const command of getPending()) if (deadlineOf(command) <= Date.now()) end(command, false);
    setTimer();
  }

  function setTimer(): void {
    clearTimeout(timer);
    const deadlines = getPending().map(deadlineOf).filter(Number.isFinite);
    if (deadlines.length === 0) return;
    timer = setTimeout(endExpired, Math.max(0, Math.min(...deadlines) - Date.now()));
  }

  function endReported(devices: DeviceMap, previous: DeviceMap): void {
    if (getPending().length === 0) return;
    // A phone that slept may hear the cooker before its own timer.
    endExpired();
    for (const command of getPending()) {
      const deviceId = deviceIdOf(command) ?? '';
      const reported = lastCommandId(devices[deviceId]);
      if (reported === idOf(command) && reported !== lastCommandId(previous[deviceId])) end(command, true);
    }
  }

  const feeds = [
    watchState(store, commandObjSelector, setTimer),
    watchState(store, uniqueDevicesSelector, endReported),
  ];
  setTimer();
  return () => {
    clearTimeout(timer);
    for (const stop of feeds) stop();
  };
}

export function useCommandCenterEvent(): void {
  useEffect(() => watchCommands(getStore()), []);
}
