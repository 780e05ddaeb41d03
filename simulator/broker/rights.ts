import type { Cloud } from '../cloud.ts';
import { maySeeAppliance } from '../graphql/sharing.ts';
import { accountsOf } from '../identity/accounts.ts';
import { appliancesOf } from '../services/appliances.ts';
import { identityIdOf } from '../services/auth.ts';
import type { BrokerIdentity } from './identityPool.ts';

type TopicAccess = 'subscribe' | 'publish';

/** Patterns of the appliances' topics, with what clients may do there. */
const topics: { access: TopicAccess; pattern: RegExp }[] = [
  { access: 'subscribe', pattern: /^\$aws\/events\/presence\/(?:dis)?connected\/(?<device>[^/]+)$/ },
  { access: 'subscribe', pattern: /^tvl-v[23]\/(?:dt|evt|cmd)\/\w+\/(?<owner>[^/~]+)~(?<device>[^/]+)\/.+$/ },
  { access: 'publish', pattern: /^tvl-v2\/cmd\/thermometer\/(?<owner>[^/~]+)~(?<device>[^/]+)\/req\/.+$/ },
  { access: 'publish', pattern: /^tvl-v3\/cmd\/oven\/(?<owner>[^/~]+)~(?<device>[^/]+)\/.+$/ },
  { access: 'subscribe', pattern: /^(?<device>[^/]+)\/evt\/device$/ },
  { access: 'publish', pattern: /^(?<device>[^/]+)\/cmd\/[^/]+(?:\/(?<owner>[^/]+))?$/ },
];

/**
 * Whether an identity may subscribe or publish to a topic. It may do so on its own topics, and on those of appliances
 * that it owns or shares. An appliance's topics contain the identity of the appliance's owner.
 */
export function mayUseTopic(
  cloud: Cloud,
  { identityId, accountId }: BrokerIdentity,
  access: TopicAccess,
  topic: string,
): boolean {
  if (topic.startsWith(`ping/${identityId}~`)) return !/[+#]/.test(topic);
  const account = accountsOf(cloud).get(accountId);
  const names = topics
    .filter((known) => known.access === access)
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
