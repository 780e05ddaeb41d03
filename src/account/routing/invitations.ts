import { graphqlLog } from '@/base/log';
import type { SharedDevice } from '@/cloud/graphql/documents/sharingTypes';
import type { AuthUser } from '@/state/auth/types';

/** Nobody waits longer than this at the door for invitations. The app asks for them again once it is open. */
const LIMIT_MS = 5000;

type Person = Pick<AuthUser, 'user_id' | 'email'>;
type Share = Pick<SharedDevice, 'status' | 'expired_at' | 'owner_id' | 'accepter_email'>;

/** Whether somebody offers the person an appliance and waits for the answer. */
export function isPendingInvitation(share: Share, { user_id, email }: Person, now: number): boolean {
  return (
    share.status === 'PENDING' &&
    new Date(share.expired_at ?? 0).getTime() > now &&
    share.owner_id !== user_id &&
    share.accepter_email === email
  );
}

async function readShares(): Promise<readonly Share[]> {
  const [{ graphqlClient }, { GetSharedDevicesDocument }] = await Promise.all([
    import('@/cloud/graphql/client'),
    import('@/cloud/graphql/documents/sharing'),
  ]);
  const { data } = await graphqlClient.query({
    query: GetSharedDevicesDocument,
    variables: { status: ['ACCEPTED', 'PENDING'] },
    fetchPolicy: 'network-only',
  });
  return data?.sharedDevices?.shared_devices ?? [];
}

/** Asks the service. Without an answer there is no invitation. */
export async function hasPendingInvitation(person: Person): Promise<boolean> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('No answer in time')), LIMIT_MS);
  });
  try {
    const shares = await Promise.race([readShares(), limit]);
    return shares.some((share) => isPendingInvitation(share, person, Date.now()));
  } catch (error) {
    graphqlLog.error('GetSharedDevices:', error);
    return false;
  } finally {
    clearTimeout(timer);
  }
}
