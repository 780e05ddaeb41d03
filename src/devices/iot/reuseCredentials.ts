import { monotonicClock } from '@/platform/monotonicClock';
import { connectionStates } from './connectionEvents';
import type { BrokerCredentials } from './identityPool';

/** Age up to which credentials are used again, in ms. They are valid for an hour. */
const REUSE_LIMIT_MS = 50 * 60_000;
/**
 * Number of attempts to connect for which credentials are used without doubt. After that, the broker may be refusing
 * them, which looks like an outage. The app then requests new ones, but not more often than `RENEWAL_PAUSE_MS`.
 */
const CERTAIN_USES = 3;
const RENEWAL_PAUSE_MS = 5 * 60_000;
/**
 * Time after which another request for credentials is sent, because the first one may hang, in ms. It is shorter than
 * the client's pause between two attempts to connect. It doubles with each request, because the service may be slow.
 */
const PATIENCE_MS = 2000;

/** A request for credentials, and their use. */
interface CredentialsRequest {
  /** The sign-in for which the credentials were requested. */
  identity: object;
  credentials: Promise<BrokerCredentials>;
  hasArrived: boolean;
  patienceMs: number;
  /** When they were requested, in ms of the monotonic clock. */
  at: number;
  /** When newer credentials were last requested, in ms of the monotonic clock. */
  renewedAt: number;
  /** Number of attempts to connect that have used them since the last success. */
  uses: number;
}

let latest: CredentialsRequest | undefined;

// A connection shows that the broker accepts the credentials.
connectionStates.listen((state) => {
  if (latest && state === 'Connected') latest.uses = 0;
});

/** Requests new credentials at the next attempt to connect. The current ones stay in use until the new ones arrive. */
export function renewCredentials(): void {
  if (latest) Object.assign(latest, { uses: CERTAIN_USES, renewedAt: Number.NEGATIVE_INFINITY });
}

/**
 * Forgets a request that is still pending, so that the next attempt to connect sends a new one. The old one may hang if
 * the phone has changed networks since.
 */
export function forgetPendingRequest(): void {
  if (latest && !latest.hasArrived) latest = undefined;
}

const canUse = ({ at, hasArrived, patienceMs }: CredentialsRequest): boolean =>
  monotonicClock.now() - at < (hasArrived ? REUSE_LIMIT_MS : patienceMs);

const isDoubtful = ({ uses, hasArrived, renewedAt }: CredentialsRequest): boolean =>
  hasArrived && uses >= CERTAIN_USES && monotonicClock.now() - renewedAt >= RENEWAL_PAUSE_MS;

function startRequest(
  identity: object,
  request: () => Promise<BrokerCredentials>,
  patienceMs = PATIENCE_MS,
): CredentialsRequest {
  const at = monotonicClock.now();
  return { identity, credentials: request(), hasArrived: false, patienceMs, at, renewedAt: at, uses: 0 };
}

/**
 * Requests new credentials, and keeps the current ones until they arrive. In an outage of the broker all phones do this,
 * and the identity pool may respond to few of them.
 */
async function renew(current: CredentialsRequest, request: () => Promise<BrokerCredentials>): Promise<void> {
  const next = startRequest(current.identity, request);
  current.renewedAt = next.at;
  try {
    await next.credentials;
    next.hasArrived = true;
    if (latest === current) latest = next;
  } catch {
    // The next attempt to renew them follows after the pause.
  }
}

/**
 * Returns credentials for the broker. Uses the last ones of the same sign-in again while they are valid. After an outage
 * of the broker all phones connect at the same time, and the identity pool couldn't issue credentials to all of them.
 */
export async function reuseCredentials(
  identity: object,
  request: () => Promise<BrokerCredentials>,
): Promise<BrokerCredentials> {
  const previous = latest?.identity === identity ? latest : undefined;
  const patienceMs = previous && !previous.hasArrived ? 2 * previous.patienceMs : PATIENCE_MS;
  const current = previous && canUse(previous) ? previous : startRequest(identity, request, patienceMs);
  latest = current;
  if (isDoubtful(current)) renew(current, request);
  current.uses += 1;
  try {
    const credentials = await current.credentials;
    current.hasArrived = true;
    return credentials;
  } catch (error) {
    if (latest === current) latest = undefined;
    throw error;
  }
}
