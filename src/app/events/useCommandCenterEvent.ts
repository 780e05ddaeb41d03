import { useEffect } from 'react';
import { getStore } from '@/state/access/store';
import { commandCenterActionCreators } from '@/state/commandCenter/actions';
import { commandObjSelector } from '@/state/commandCenter/selectors';
import type { CommandObj } from '@/state/commandCenter/types';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import type { DeviceMap, DeviceRecord } from '@/state/device/types';
import { watchState } from './watchState';

const lastCommandOf = (device: DeviceRecord | undefined) => device?.last_command ?? {};

const idOf = ({ commandId, command_id }: CommandObj) => commandId || command_id;
const deviceIdOf = ({ device_id, deviceId }: CommandObj) => device_id || deviceId;
/** In ms. A command of long after now was sent before somebody set the phone's clock back; by a little, phones do so by themselves. */
function timeLeft({ timestamp, waitDuration }: CommandObj, now: number): number {
  const left = timestamp + waitDuration - now;
  return left > 2 * waitDuration ? 0 : left;
}

const messages = {
  resolved: (command: CommandObj) =>
    `CommandId of ${idOf(command)} was resolved in ${Date.now() - command.timestamp} ms.`,
  /** Cookers also report what they could not do. */
  refused: (command: CommandObj) => `The unit refused CommandId of ${idOf(command)}.`,
  expired: ({ waitDuration }: CommandObj) =>
    `More than the specified ${waitDuration} ms have passed, but the unit has not responded.`,
};

/** Ends each pending command: when its cooker reports it as done, or at its time limit. Answers how to stop. */
export function watchCommands(store: ReturnType<typeof getStore>): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;

  // What has no id can't be taken off the list.
  const getPending = () => commandObjSelector(store.getState()).filter(idOf);

  function end(command: CommandObj, ending: keyof typeof messages): void {
    const { callback, waitDuration } = command;
    const commandId = idOf(command) ?? '';
    const deviceId = deviceIdOf(command);
    const success = ending === 'resolved';
    const message = messages[ending](command);
    // First off the list: what the callback dispatches must not end the command a second time.
    store.dispatch(commandCenterActionCreators.removeCommandObj(commandId));
    if (deviceId) callback?.({ success, waitDuration, commandId, deviceId, message });
  }

  function endExpired(): void {
    const now = Date.now();
    for (const command of getPending()) if (timeLeft(command, now) <= 0) end(command, 'expired');
    setTimer();
  }

  function setTimer(): void {
    clearTimeout(timer);
    const now = Date.now();
    const waits = getPending().map((command) => timeLeft(command, now));
    const limits = waits.filter(Number.isFinite);
    if (limits.length > 0) timer = setTimeout(endExpired, Math.max(0, Math.min(...limits)));
  }

  function endReported(devices: DeviceMap, previous: DeviceMap): void {
    if (getPending().length === 0) return;
    // A phone that slept may hear the cooker before its own timer.
    endExpired();
    for (const command of getPending()) {
      const deviceId = deviceIdOf(command) ?? '';
      const { id, status } = lastCommandOf(devices[deviceId]);
      if (id !== idOf(command) || id === lastCommandOf(previous[deviceId]).id) continue;
      end(command, status ? 'refused' : 'resolved');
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
