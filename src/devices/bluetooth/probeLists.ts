/*
 * Turns the lists that a hub reports into store actions, with `update` choosing the treatment. For
 * cooks and registered probes, the entries supply keys for further commands, which go back to the
 * same hub to fetch the attributes. Other lists go to the state or to the comparison directly. The
 * `read` saga runs this before it stores the list itself.
 */
import { put } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { asList } from '@/devices/protocol/cloud/fields';
import { compareProbeData } from '@/devices/protocol/compareProbeData';
import { setUserAttribute } from '@/platform/analytics';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';

type List = ReturnType<typeof bluetoothActionCreators.followList>['payload'];

/** Handles a hub's lists of probes and cooks, and requests the details of their entries. Never throws. */
export function* handleUpdateProbes({ deviceId, values, update }: List) {
  const queryHub = (command: string, value: Record<string, unknown>) =>
    put(bluetoothActionCreators.writeCommand({ deviceId, service: 'thermometer', command, values: [value] }));
  // Skip unreadable values. An empty list instead would end all cooks of the hub.
  if (!Array.isArray(values)) return;
  try {
    const entries = asList(values);
    switch (update) {
      case 'session_probe_list':
        yield* put(processActionCreators.notify({ deviceId, sessions: entries }));
        // `put` only dispatches the command, so the loop doesn't wait for the hub's answer before
        // it requests the next entry.
        for (const { session_id } of entries) yield* queryHub('get-session-attributes', { session_id });
        break;
      case 'docked_list':
        for (const probe of entries) yield* put(deviceActionCreators.updateProbeInfoByBluetooth({ probe }));
        break;
      case 'registered_list':
        setUserAttribute('number_of_probes', String(entries.length));
        for (const { address } of entries) yield* queryHub('get-probe-attributes', { address });
        break;
      case 'probe_data': {
        const [probeData] = entries;
        // Just the first entry is compared. An empty list does nothing.
        if (probeData) yield* compareProbeData({ probeData, updateSource: 'bluetooth_notify', deviceId });
        break;
      }
      default:
        for (const probe of entries) {
          // The address is the key of the update, so an entry without one is skipped and the rest
          // continue.
          if (!probe.address) continue;
          yield* put(deviceActionCreators.updateProbe({ probeAddress: String(probe.address), probe }));
        }
    }
  } catch (error) {
    // An error ends the loop, so later entries stay unhandled, but the caller goes on.
    workerLog.error('handleUpdateProbes error:', error);
  }
}
