import { GetProfileDocument, GetProfilesDocument } from '@/cloud/graphql/documents/profiles';
import type { UserProfile } from '@/cloud/graphql/documents/profileTypes';
import { useQuery } from '@/cloud/graphql/hooks';
import { type NoNull, withoutNulls } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';

export type ViewedProfile = NoNull<UserProfile>;

/** Returns the user whose profile is shown. Without an ID it is the signed-in user. */
export function useViewedUser(otherId: string | undefined) {
  const ownId = useAppSelector(userIdSelector);
  const userId = otherId ?? ownId;
  return { userId, isOwn: userId === ownId };
}

export function useViewedProfile({ userId = '', isOwn }: ReturnType<typeof useViewedUser>) {
  const own = useQuery(GetProfilesDocument, { freshness: 'current', skip: !isOwn });
  const other = useQuery(GetProfileDocument, {
    variables: { user_id: userId },
    freshness: 'current',
    skip: isOwn,
  });
  const query = isOwn ? own : other;
  // A response without a list counts as a failure: it doesn't say whether there is a profile.
  const isListMissing = isOwn && !own.loading && !own.data?.profiles;
  const failure = useQueryFailure({ ...query, error: query.error ?? isListMissing });
  const profile = isOwn ? own.data?.profiles?.[0] : other.data?.profile;
  return {
    profile: withoutNulls(profile) as ViewedProfile | undefined,
    isLoading: query.loading && !profile,
    failure: profile ? undefined : failure,
    /** Whether the user hasn't created a profile yet. */
    isMissing: own.data?.profiles?.length === 0,
  };
}
