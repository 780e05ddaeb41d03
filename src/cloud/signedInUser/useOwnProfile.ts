import type { TypedDocumentNode } from '@apollo/client';
import { useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useTranslation } from '@/i18n/useTranslation';
import { getCurrentRoute } from '@/navigation/navigationService';
import { toasts } from '@/ui/design/toast/toasts';

interface WithName {
  username?: string | null;
}

type Answer<Profile> = { profiles: Profile[] | null } | undefined;

/** An answer without a list says nothing, and neither does none. */
const readHasName = (answer: Answer<WithName>): boolean | undefined =>
  answer?.profiles ? Boolean(answer.profiles[0]?.username) : undefined;

/**
 * The person's own public profile. `hasName` is missing until the service has said whether there is one, and after a failure it
 * is asked again: only a person who surely has none may be invited to make one.
 */
export function useOwnProfile<Profile extends WithName>(
  document: TypedDocumentNode<{ profiles: Profile[] | null }, Record<string, never>>,
  { skip = false } = {},
) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const { data, loading, error, refetch } = useQuery(document, { freshness: 'current', skip });
  const answer = data as Answer<Profile>;
  const hasName = readHasName(answer);
  // Asks again by itself.
  useQueryFailure({ loading, error: error ?? (!skip && !loading && hasName === undefined), refetch });

  /** Goes on by the answer, also where it must still come. */
  async function whenKnown(goOn: (hasName: boolean) => void): Promise<void> {
    if (hasName !== undefined) return goOn(hasName);
    const asking = getCurrentRoute()?.key;
    const later = await refetch().then(
      (result) => readHasName(result.data as Answer<Profile>),
      () => undefined,
    );
    // A person who has gone elsewhere meanwhile stays there.
    if (getCurrentRoute()?.key !== asking) return;
    if (later === undefined) {
      toasts.show({ type: 'custom', text1: t('somethingWentWrong'), props: { type: 'error' } });
    } else goOn(later);
  }

  return { profile: answer?.profiles?.[0], hasName, isLoading: loading && !data, whenKnown };
}
