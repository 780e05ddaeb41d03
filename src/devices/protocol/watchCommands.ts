import type { AppStore } from '@/state/access/store';
import { watchState } from '@/state/access/watchState';
import { commandCenterActionCreators } from '@/state/commandCenter/actions';
import { commandObjSelector } from '@/state/commandCenter/selectors';
import type { CommandObj } from '@/state/commandCenter/types';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import type { DeviceMap, DeviceRecord } from '@/state/device/types';

const lastCommandOf = (device: DeviceRecord | undefined) => device?.last_command ?? {};

const idOf = ({ commandId, command_id }: CommandObj) => commandId || command_id;
const deviceIdOf = ({ device_id, deviceId }: CommandObj) => device_id || deviceId;
/**
 * Returns the time that a command has left, in ms. If that is more than twice its limit, the phone's clock was set
 * back, and the command counts as expired. Smaller differences are ignored, because phones often correct their clock
 * slightly.
 */
function getTimeLeft({ timestamp, waitDuration }: CommandObj, now: number): number {
  const left = timestamp + waitDuration - now;
  return left > 2 * waitDuration ? 0 : left;
}

const messages = {
  resolved: (command: CommandObj) =>
    `CommandId of ${idOf(command)} was resolved in ${Date.now() - command.timestamp} ms.`,
  /** Message for a command that the cooker couldn't carry out. */
  refused: (command: CommandObj) => `The unit refused CommandId of ${idOf(command)}.`,
  expired: ({ waitDuration }: CommandObj) =>
    `More than the specified ${waitDuration} ms have passed, but the unit has not responded.`,
};

/**
 * Ends each pending command when its cooker reports the outcome, or at its time limit. Returns a function that stops
 * watching.
 */
export function watchCommands(store: AppStore): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;

  // Commands without an id are ignored, because they can't be removed from the list.
  const getPending = () => commandObjSelector(store.getState()).filter(idOf);

  function end(command: CommandObj, ending: keyof typeof messages): void {
    const { callback, waitDuration } = command;
    const commandId = idOf(command) ?? '';
    const deviceId = deviceIdOf(command);
    const success = ending === 'resolved';
    const message = messages[ending](command);
    // Remove the command before the callback: actions of the callback would end it a second time.
    store.dispatch(commandCenterActionCreators.removeCommandObj(commandId));
    if (deviceId) callback?.({ success, waitDuration, commandId, deviceId, message });
  }

  function endExpired(): void {
    const now = Date.now();
    for (const command of getPending()) if (getTimeLeft(command, now) <= 0) end(command, 'expired');
    setTimer();
  }

  function setTimer(): void {
    clearTimeout(timer);
    const now = Date.now();
    const waits = getPending().map((command) => getTimeLeft(command, now));
    const limits = waits.filter(Number.isFinite);
    if (limits.length > 0) timer = setTimeout(endExpired, Math.max(0, Math.min(...limits)));
  }

  function endReported(devices: DeviceMap, previous: DeviceMap): void {
    if (getPending().length === 0) return;
    // End expired commands first. If the phone was asleep, a cooker's report may arrive before the timer fires.
    endExpired();
    for (const command of getPending()) {
      const deviceId = deviceIdOf(command) ?? '';
      const { id, status } = lastCommandOf(devices[deviceId]);
      if (id !== idOf(command) || id === lastCommandOf(previous[deviceId]).id) continue;
      end(command, status ? 'refused' : 'resolved');
    }
  }

  const stops = [
    watchState(store, commandObjSelector, setTimer),
    watchState(store, uniqueDevicesSelector, endReported),
  ];
  setTimer();
  return () => {
    clearTimeout(timer);
    for (const stop of stops) stop();
  };
}
