/*
 * Keeps the selection of probes to remove from a hub and sends a removal command for each selected
 * probe. The selection and the request ids live in component state, while the outcome of a request
 * is read from the store by its id. Loading and errors therefore follow the responses without
 * being copied here.
 */
import { useState } from 'react';
import { shallowEqual } from 'react-redux';
import { useProbeRemoval } from '@/devices/probes/useProbeRemoval';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { useAppSelector } from '@/state/access/hooks';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { probeSelector } from '@/state/device/probeSelectors';
import { deviceRegisteredListSelector } from '@/state/device/selectors';

export function useProbeRemovals(deviceId: string) {
  const [checked, setChecked] = useState<readonly string[]>([]);
  const [requests, setRequests] = useState<Readonly<Record<string, RequestId>>>({});
  const removeProbe = useProbeRemoval(deviceId);

  const probes = useAppSelector(
    (state) =>
      deviceRegisteredListSelector(state, { deviceId }).filter((probeAddress) =>
        probeSelector(state, { probeAddress }),
      ),
    shallowEqual,
  );
  // `outcomes[i]` belongs to `probes[i]`, so both must keep the same order. A probe without a
  // request is looked up with an undefined `requestId`.
  const outcomes = useAppSelector(
    (state) =>
      probes.map((address) =>
        deviceCommandResponseSelector(state, { deviceId, requestId: requests[address] }),
      ),
    shallowEqual,
  );
  const chosen = probes
    .map((address, index) => ({ address, outcome: outcomes[index] }))
    // Leave out probes that were just removed: the hub still lists them for a moment.
    .filter(({ address, outcome }) => checked.includes(address) && !outcome?.data);
  const chosenAddresses = chosen.map(({ address }) => address);

  return {
    probes,
    /** Addresses in the order of the hub's list. */
    chosen: chosenAddresses,
    isBusy: outcomes.some((outcome) => outcome?.loading),
    error: chosen.find(({ outcome }) => outcome?.error)?.outcome?.error,
    // Goes by `chosenAddresses` and not by `checked`, so an address that is still checked after a
    // successful removal becomes selected again. Forgetting its request id also drops the old
    // outcome and its error.
    toggle(address: string) {
      const others = checked.filter((other) => other !== address);
      setChecked(chosenAddresses.includes(address) ? others : [...others, address]);
      setRequests(({ [address]: _, ...rest }) => rest);
    },
    // A retry gets new ids, which replace the old ones of the same addresses. Ids of other probes
    // stay.
    remove() {
      const next = Object.fromEntries(chosenAddresses.map((address) => [address, getRequestId('v2')]));
      setRequests({ ...requests, ...next });
      for (const [address, requestId] of Object.entries(next)) removeProbe(address, requestId);
    },
  };
}
