import { graphqlLog } from '@/base/log';
import { wait } from '@/base/wait';
import { GetProfilesDocument } from '@/cloud/graphql/documents/profiles';
import type { useGraphqlClient } from '@/cloud/graphql/hooks';

/** Maximum time to wait for the profiles after the verification. */
const LIMIT_MS = 5000;

/** Whether the user has a public profile. Undefined if the service doesn't answer in time. */
export async function checkHasProfile(
  client: ReturnType<typeof useGraphqlClient>,
): Promise<boolean | undefined> {
  try {
    const answer = await Promise.race([client.query({ query: GetProfilesDocument }), wait(LIMIT_MS)]);
    const profiles = answer?.data?.profiles;
    return profiles ? profiles.length > 0 : undefined;
  } catch (error) {
    graphqlLog.error('GetProfiles:', error);
    return undefined;
  }
}
