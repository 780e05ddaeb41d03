import { useEffect, useEffectEvent, useState } from 'react';
import { shallowEqual } from 'react-redux';
import { Errors } from '@/base/errors';
import { ORDER_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { useAppSelector } from '@/state/access/hooks';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import type { CommandStatus } from '@/state/commandCenter/types';
import { accessoriesProbesSelector } from '@/state/device/probeSelectors';
import type { ProbeRecord } from '@/state/device/types';
import { useDevice } from '@/state/device/useDevice';

export type Outcomes = Readonly<Record<string, Partial<CommandStatus> | undefined>>;

interface Run {
  /** All docked probes as the run began. */
  probes: readonly ProbeRecord[];
  /** Of the probes to register, in their order, by address: a nest's number may be shared or missing. */
  requestIds: ReadonlyMap<string, string | number>;
}

const idle: Run = { probes: [], requestIds: new Map() };
const done = { loading: false, data: true };
const noAnswer = { loading: false, error: Errors.RequestTimedOut().promiseError };

const hasEnded = (outcome: Partial<CommandStatus> | undefined) =>
  Boolean(outcome && !outcome.loading && (outcome.data || outcome.error));

interface Options {
  /** All probes are registered at once, not one after the other. */
  isAtOnce?: boolean;
}

/** Registers probes with their hub. */
export function useProbeRegistration(deviceId: string, { isAtOnce = false }: Options = {}) {
  const { registerProbe } = useDevice({ deviceId }).deviceFunctions;
  const [run, setRun] = useState(idle);
  /** The probes of the run of which nothing was heard. */
  const [silent, setSilent] = useState<readonly string[]>([]);
  const answers: Outcomes = useAppSelector(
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
    // What the hub reports counts more than an answer, which may get lost on its way.
    if (registered.includes(address)) return done;
    // A late answer counts, also after the probe was given up as silent.
    return !hasEnded(answers[address]) && silent.includes(address) ? noAnswer : answers[address];
  };
  const outcomes: Outcomes = Object.fromEntries(addresses.map((address) => [address, getOutcome(address)]));
  const waiting = addresses.filter((address) => !hasEnded(outcomes[address]));
  /** Whose turn it is. */
  const turn = (isAtOnce ? addresses : waiting.slice(0, 1)).join();

  const send = useEffectEvent((address: string) =>
    registerProbe({ address, requestId: run.requestIds.get(address) }),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new run may begin with the same probe
  useEffect(() => {
    if (!turn) return;
    const called = turn.split(',');
    for (const address of called) send(address);
    // Without a link nobody answers.
    const timer = setTimeout(() => setSilent((others) => [...others, ...called]), ORDER_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [turn, run]);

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
