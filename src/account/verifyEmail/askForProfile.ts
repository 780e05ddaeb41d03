import { graphqlLog } from '@/base/log';
import { wait } from '@/base/wait';
import { GetProfilesDocument } from '@/cloud/graphql/documents/profiles';
import type { useClient } from '@/cloud/graphql/hooks';

/** Nobody waits longer than this for what comes after the verification. */
const LIMIT_MS = 5000;

/** Whether the person has a public profile; nothing when the service doesn't say so in time. */
export async function askForProfile(client: ReturnType<typeof useClient>): Promise<boolean | undefined> {
  try {
    const answer = await Promise.race([client.query({ query: GetProfilesDocument }), wait(LIMIT_MS)]);
    const profiles = answer?.data?.profiles;
    return profiles ? profiles.length > 0 : undefined;
  } catch (error) {
    graphqlLog.error('GetProfiles:', error);
    return undefined;
  }
}
