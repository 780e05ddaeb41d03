import { DisconnectedStatus } from '@/cooking/setup/useMultiCookDisconnected';

interface Situation {
  disconnectedStatus: DisconnectedStatus | undefined;
  /** Some cooks of the last start didn't start. */
  hasFailures: boolean;
}

const needsHub = (status: DisconnectedStatus | undefined) => status === DisconnectedStatus.HubDisconnected;
const needsProbes = (status: DisconnectedStatus | undefined) =>
  status === DisconnectedStatus.AllProbesDisconnected || status === DisconnectedStatus.SomeProbesDisconnected;

/** The text of the button that starts, by its key. */
export function getStartLabel({ disconnectedStatus, hasFailures }: Situation) {
  if (needsHub(disconnectedStatus)) return 'reconnectHubToStart';
  if (disconnectedStatus === DisconnectedStatus.AllProbesDisconnected) return 'reconnectProbeToStart';
  if (disconnectedStatus === DisconnectedStatus.SomeProbesDisconnected) return 'reconnect';
  return hasFailures ? 'retry' : 'start';
}

export const canStart = ({ disconnectedStatus }: Pick<Situation, 'disconnectedStatus'>): boolean =>
  !needsHub(disconnectedStatus) && !needsProbes(disconnectedStatus);

/** The way on without the probes that can't be used, if there is one. */
export function getWayAround({ disconnectedStatus, hasFailures }: Situation) {
  if (disconnectedStatus === DisconnectedStatus.SomeProbesDisconnected) return 'startConnectedProbe';
  return hasFailures ? 'continueWithoutThem' : undefined;
}
