import { DisconnectedStatus } from '@/cooking/setup/useMultiCookDisconnected';

interface Situation {
  disconnectedStatus: DisconnectedStatus | undefined;
  /** Whether some cooks of the last attempt didn't start. */
  hasFailures: boolean;
}

const needsHub = (status: DisconnectedStatus | undefined) => status === DisconnectedStatus.HubDisconnected;
const needsProbes = (status: DisconnectedStatus | undefined) =>
  status === DisconnectedStatus.AllProbesDisconnected || status === DisconnectedStatus.SomeProbesDisconnected;

/** Returns the translation key of the start button's text. */
export function getStartLabel({ disconnectedStatus, hasFailures }: Situation) {
  if (needsHub(disconnectedStatus)) return 'reconnectHubToStart';
  if (disconnectedStatus === DisconnectedStatus.AllProbesDisconnected) return 'reconnectProbeToStart';
  if (disconnectedStatus === DisconnectedStatus.SomeProbesDisconnected) return 'reconnect';
  return hasFailures ? 'retry' : 'start';
}

export const canStart = ({ disconnectedStatus }: Pick<Situation, 'disconnectedStatus'>): boolean =>
  !needsHub(disconnectedStatus) && !needsProbes(disconnectedStatus);

/**
 * Returns the translation key of the button that continues without the probes that can't be used. Undefined if that
 * isn't possible.
 */
export function getPartialStartLabel({ disconnectedStatus, hasFailures }: Situation) {
  if (disconnectedStatus === DisconnectedStatus.SomeProbesDisconnected) return 'startConnectedProbe';
  return hasFailures ? 'continueWithoutThem' : undefined;
}
