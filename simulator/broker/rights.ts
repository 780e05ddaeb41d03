import type { Cloud } from '../cloud.ts';
import { maySeeAppliance } from '../graphql/sharing.ts';
import { accountsOf } from '../identity/accounts.ts';
import { appliancesOf } from '../services/appliances.ts';
import { identityIdOf } from '../services/auth.ts';
import type { BrokerIdentity } from './identityPool.ts';

type Deed = 'subscribe' | 'publish';

/** Topics of appliances, by what stands before and after the appliance's own level. */
const topics: { deed: Deed; pattern: RegExp }[] = [
  { deed: 'subscribe', pattern: /^\$aws\/events\/presence\/(?:dis)?connected\/(?<device>[^/]+)$/ },
  { deed: 'subscribe', pattern: /^tvl-v[23]\/(?:dt|evt|cmd)\/\w+\/(?<owner>[^/~]+)~(?<device>[^/]+)\/.+$/ },
  { deed: 'publish', pattern: /^tvl-v2\/cmd\/thermometer\/(?<owner>[^/~]+)~(?<device>[^/]+)\/req\/.+$/ },
  { deed: 'publish', pattern: /^tvl-v3\/cmd\/oven\/(?<owner>[^/~]+)~(?<device>[^/]+)\/.+$/ },
  { deed: 'subscribe', pattern: /^(?<device>[^/]+)\/evt\/device$/ },
  { deed: 'publish', pattern: /^(?<device>[^/]+)\/cmd\/[^/]+(?:\/(?<owner>[^/]+))?$/ },
];

/**
 * Whether an identity may do this: on topics of its own, and on those of appliances that it owns or that were shared
 * with it. An appliance's topics hold its owner's identity.
 */
export function mayUseTopic(
  cloud: Cloud,
  { identityId, accountId }: BrokerIdentity,
  deed: Deed,
  topic: string,
): boolean {
  if (topic.startsWith(`ping/${identityId}~`)) return !/[+#]/.test(topic);
  const account = accountsOf(cloud).get(accountId);
  const names = topics
    .filter((known) => known.deed === deed)
    .map(({ pattern }) => pattern.exec(topic)?.groups)
    .find(Boolean);
  if (!account || !names?.device) return false;
  const appliance = appliancesOf(cloud)
    .all()
    .find(({ device_id }) => device_id === names.device);
  const owner = appliance?.owner ?? appliance?.lastOwner;
  const isAllowed = appliance?.owner
    ? maySeeAppliance({ cloud, caller: { account } }, names.device)
    : owner === accountId;
  if (!owner || !isAllowed) return false;
  return names.owner === undefined || names.owner === identityIdOf(cloud, owner);
}
