import type { TypedDocumentNode } from '@apollo/client';
import { useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useTranslation } from '@/i18n/useTranslation';
import { getCurrentRoute } from '@/navigation/navigationService';
import { toasts } from '@/ui/design/toast/toasts';

interface WithName {
  username?: string | null;
}

type ProfilesResponse<Profile> = { profiles: Profile[] | null } | undefined;

/** Whether the user has a public profile. Undefined if there is no response yet, or no list in it. */
const readHasName = (answer: ProfilesResponse<WithName>): boolean | undefined =>
  answer?.profiles ? Boolean(answer.profiles[0]?.username) : undefined;

/**
 * Returns the user's own public profile. `hasName` is undefined until the service has responded, and a failed query is
 * repeated. Only users who certainly have no profile may be asked to create one.
 */
export function useOwnProfile<Profile extends WithName>(
  document: TypedDocumentNode<{ profiles: Profile[] | null }, Record<string, never>>,
  { skip = false } = {},
) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const { data, loading, error, refetch } = useQuery(document, { freshness: 'current', skip });
  const answer = data as ProfilesResponse<Profile>;
  const hasName = readHasName(answer);
  // Repeats a failed query automatically.
  useQueryFailure({ loading, error: error ?? (!skip && !loading && hasName === undefined), refetch });

  /** Calls `onKnown` with the value of `hasName`. If the value isn't known yet, waits for the response first. */
  async function whenKnown(onKnown: (hasName: boolean) => void): Promise<void> {
    if (hasName !== undefined) return onKnown(hasName);
    const routeKey = getCurrentRoute()?.key;
    const later = await refetch().then(
      (result) => readHasName(result.data as ProfilesResponse<Profile>),
      () => undefined,
    );
    // Don't continue if the user has gone to another screen in the meantime.
    if (getCurrentRoute()?.key !== routeKey) return;
    if (later === undefined) {
      toasts.show({ type: 'custom', text1: t('somethingWentWrong'), props: { type: 'error' } });
    } else onKnown(later);
  }

  return { profile: answer?.profiles?.[0], hasName, isLoading: loading && !data, whenKnown };
}
