import { useEffect, useEffectEvent, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { Errors } from '@/base/errors';
import { COMMAND_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { useAppSelector } from '@/state/access/hooks';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import type { CommandStatus } from '@/state/commandCenter/types';
import { accessoriesProbesSelector } from '@/state/device/probeSelectors';
import type { ProbeRecord } from '@/state/device/types';
import { useDevice } from '@/state/device/useDevice';

export type ProbeRegistrationOutcomes = Readonly<Record<string, Partial<CommandStatus> | undefined>>;

interface Run {
  /** All probes that were docked when this registration began. */
  probes: readonly ProbeRecord[];
  /**
   * Request IDs, keyed by the probe's address, in the order of registration. Nest numbers can't be the keys, because
   * two probes may have the same one, or none.
   */
  requestIds: ReadonlyMap<string, string | number>;
}

const idle: Run = { probes: [], requestIds: new Map() };
const done = { loading: false, data: true };
const timedOut = { loading: false, error: Errors.RequestTimedOut().promiseError };

const hasEnded = (outcome: Partial<CommandStatus> | undefined) =>
  Boolean(outcome && !outcome.loading && (outcome.data || outcome.error));

interface Options {
  /** Whether to register all probes at the same time, instead of one after the other. */
  isAtOnce?: boolean;
}

export function useProbeRegistration(deviceId: string, { isAtOnce = false }: Options = {}) {
  const { registerProbe } = useDevice({ deviceId }).deviceFunctions;
  const [run, setRun] = useState(idle);
  /** Addresses of the probes for which no response came in time. */
  const [silent, setSilent] = useState<readonly string[]>([]);
  const responses: ProbeRegistrationOutcomes = useAppSelector(
    (state) =>
      Object.fromEntries(
        [...run.requestIds].map(([address, requestId]) => [
          address,
          deviceCommandResponseSelector(state, { requestId, deviceId }),
        ]),
      ),
    shallowEqual,
  );
  const addresses = [...run.requestIds.keys()];
  const registered = useAppSelector(
    (state) => addresses.filter((address) => accessoriesProbesSelector(state)[address]?.registered),
    shallowEqual,
  );
  const getOutcome = (address: string) => {
    // If the hub reports the probe as registered, the registration has succeeded. Its response may have been lost.
    if (registered.includes(address)) return done;
    // Treat the probe as failed if no response came in time. A response that arrives later still counts.
    return !hasEnded(responses[address]) && silent.includes(address) ? timedOut : responses[address];
  };
  const outcomes: ProbeRegistrationOutcomes = Object.fromEntries(
    addresses.map((address) => [address, getOutcome(address)]),
  );
  const waiting = addresses.filter((address) => !hasEnded(outcomes[address]));
  const nextAddresses = (isAtOnce ? addresses : waiting.slice(0, 1)).join();

  const send = useEffectEvent((address: string) =>
    registerProbe({ address, requestId: run.requestIds.get(address) }),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new registration can begin with the same probe
  useEffect(() => {
    if (!nextAddresses) return;
    const sentAddresses = nextAddresses.split(',');
    for (const address of sentAddresses) send(address);
    // Stop waiting after the time limit, because a hub without a connection never responds.
    const timer = setTimeout(() => setSilent((others) => [...others, ...sentAddresses]), COMMAND_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [nextAddresses, run]);

  function begin(next: Run) {
    setSilent([]);
    setRun(next);
  }
  const ended = Object.values(outcomes);
  return {
    probes: run.probes,
    outcomes,
    isRegistering: waiting.length > 0,
    isSuccess: ended.length > 0 && ended.every((outcome) => outcome?.data),
    isFailure: waiting.length === 0 && ended.some((outcome) => outcome?.error),
    start: (probes: readonly ProbeRecord[], targets: readonly ProbeRecord[]) =>
      begin({
        probes,
        requestIds: new Map(targets.map(({ address = '' }) => [address, getRequestId('v2')])),
      }),
    reset: () => begin(idle),
  };
}
