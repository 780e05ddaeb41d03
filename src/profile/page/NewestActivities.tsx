import { useGetSocialActivitiesQuery } from '@/cloud/graphql/documents/profiles';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { PageError } from '@/ui/design/controls/PageError';
import { Loader, LoaderVariantEnum } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { Header } from '@/ui/shared/screen/Header';
import { hasActivityContent } from '../activities/activityContent';
import { UserActivityCard } from '../activities/UserActivityCard';
import { useNoContentModal } from '../activities/useNoContentModal';

/** Number of activities to show. One more is requested, to find out whether there are others. */
const SHOWN = 3;

/** The user's latest comments, likes and ratings. */
export function NewestActivities({ userId = '', isOwn }: { userId?: string; isOwn: boolean }) {
  const { t } = useTranslation('screens', { keyPrefix: 'profile' });
  const navigation = useAppNavigation();
  const showNoContentModal = useNoContentModal();
  const query = useNoNullQuery(useGetSocialActivitiesQuery, {
    variables: { user_id: userId, limit: SHOWN + 1 },
    freshness: 'current',
  });
  const { data, loading } = query;
  const failure = useQueryFailure(query);
  const { social_activities: all = [] } = data.socialActivities ?? {};
  const activities = all.filter(hasActivityContent);

  if (activities.length === 0) {
    if (failure) return <LoadFailure {...failure} />;
    if (loading) {
      return (
        <SkeletonLoader>
          <Loader variant={LoaderVariantEnum.MenuItem} />
        </SkeletonLoader>
      );
    }
    return isOwn ? <PageError illustration="missing5" text={t('emptyActivitiesMessage')} /> : null;
  }
  return (
    <>
      <Header
        type="secondary"
        backColor="bgMain"
        title={t(isOwn ? 'myActivities' : 'activities')}
        actionText={all.length > SHOWN ? t('seeAll') : undefined}
        onPressAction={() => navigation.navigate(SCREENS.VIEW_ALL_ACTIVITIES, { userId })}
      />
      {activities.slice(0, SHOWN).map((activity) => (
        <UserActivityCard
          key={activity.social_activity_id}
          socialActivity={activity}
          screenName={SCREENS.PROFILE_PAGE}
          noNavCallback={showNoContentModal}
        />
      ))}
    </>
  );
}
