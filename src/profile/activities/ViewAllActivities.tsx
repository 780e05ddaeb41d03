import { memo, useMemo, useState } from 'react';
import { SectionList, View } from 'react-native';
import { bucketDataComposite } from '@/base/time/dateSections';
import { GetSocialActivitiesDocument } from '@/cloud/graphql/documents/profiles';
import { withoutNulls } from '@/cloud/graphql/useNoNull';
import { usePagedQuery } from '@/cloud/graphql/usePagedQuery';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { PageError } from '@/ui/design/controls/PageError';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { FilterDrawer } from '@/ui/shared/filters/FilterDrawer';
import { NextPageLoader } from '@/ui/shared/lists/NextPageLoader';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { SectionListLoader } from '@/ui/shared/lists/SectionListLoader';
import { useEndReached } from '@/ui/shared/lists/useEndReached';
import { useKeyedSections } from '@/ui/shared/lists/useKeyedSections';
import { Header } from '@/ui/shared/screen/Header';
import { useToday } from '@/ui/shared/useToday';
import { hasActivityContent } from './activityContent';
import { UserActivityCard } from './UserActivityCard';
import { activityFilters, useActivityFilter } from './useActivityFilter';
import { useNoContentModal } from './useNoContentModal';

interface Props {
  /** ID of the user. Defaults to the signed-in user. */
  route: { params?: { userId?: string } };
}

const PAGE_SIZE = 10;
/** Distance from the list's end at which the next page is loaded, as a multiple of the list's visible height. */
const NEAR_END = 0.1;

/** Screen with all comments, likes and ratings of a user. */
export const ViewAllActivities = memo(function ViewAllActivities({ route }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'viewAllActivities' });
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  const ownId = useAppSelector(userIdSelector) ?? '';
  const userId = route.params?.userId ?? ownId;
  const [isFiltering, setFiltering] = useState(false);
  const filter = useActivityFilter();
  const showNoContentModal = useNoContentModal();
  const pages = useActivityPages(userId, filter.types);
  const { list, nextPage } = pages;

  const today = useToday();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the titles depend on today's date
  const sections = useMemo(
    () =>
      bucketDataComposite({
        data: list?.social_activities ?? [],
        dateField: 'created_at',
        isDataValid: hasActivityContent,
        includeToday: true,
        includeYesterdayWithToday: true,
        includeThisWeek: true,
        bucketByWeek: true,
        bucketByMonth: true,
        bucketByYear: true,
        titleTypes: { week: 'relative', month: 'absolute', year: 'absolute' },
      }),
    [list, today],
  );
  const end = useEndReached(list, nextPage.load, NEAR_END);

  const buttonText = t('button', { count: list?.total ?? 0 });
  function view() {
    logClick(SCREENS.VIEW_ALL_ACTIVITIES, {
      component_name: 'filter_select_button',
      component_content: buttonText,
      extra_attributes: { selections: filter.types },
      feature_code: 'profile',
    });
    setFiltering(false);
  }
  function renderEmpty() {
    if (pages.failure) return <LoadFailure {...pages.failure} />;
    if (pages.isLoading) return <SectionListLoader />;
    return <PageError illustration="missing5" text={t('noActivities')} />;
  }
  return (
    <View style={styles.screen}>
      <NavBar
        title={userId === ownId ? t('title') : undefined}
        leftComponent="backButton"
        rightComponent={
          <DeprecatedIconButton
            iconName="filter"
            size={24}
            color="neutral"
            accessibilityLabel="Filters"
            onPress={() => setFiltering(true)}
          />
        }
        hasBorderBottom={false}
      />
      {userId !== ownId && (
        <SpokenText role="heading" aria-level={1}>
          {getAccessibleName('activities')}
        </SpokenText>
      )}
      <SectionList
        sections={useKeyedSections(sections)}
        keyExtractor={({ social_activity_id }) => social_activity_id}
        stickySectionHeadersEnabled={false}
        renderSectionHeader={({ section }) => (
          <Header type="secondary" backColor="bgMain" title={section.title.toUpperCase()} />
        )}
        renderItem={({ item, section }) => (
          <UserActivityCard
            socialActivity={item}
            screenName={SCREENS.VIEW_ALL_ACTIVITIES}
            sectionName={section.title}
            noNavCallback={showNoContentModal}
          />
        )}
        refreshControl={<RefreshControlLoader refreshing={pages.isRefreshing} onRefresh={pages.refresh} />}
        ListEmptyComponent={renderEmpty()}
        ListFooterComponent={
          <View style={styles.end}>
            <NextPageLoader {...nextPage} />
          </View>
        }
        {...end}
      />
      <FilterDrawer
        isOpen={isFiltering}
        onClosed={() => setFiltering(false)}
        size="small"
        data={activityFilters}
        selectedTags={filter.tags}
        onPressTag={filter.toggle}
        onClearAll={filter.clear}
        buttons={[{ text: buttonText, onPress: view }]}
      />
    </View>
  );
});

function useActivityPages(userId: string, types: ReturnType<typeof useActivityFilter>['types']) {
  const pages = usePagedQuery(GetSocialActivitiesDocument, ({ socialActivities }) => socialActivities, {
    variables: { user_id: userId, limit: PAGE_SIZE, activity_type: types },
    freshness: 'current',
    getReloadVariables: ({ socialActivities }) => ({
      limit: Math.max(PAGE_SIZE, socialActivities?.social_activities.length ?? 0),
    }),
  });
  // Keep showing the previous activities while others are loading.
  const list = withoutNulls(pages.list ?? pages.previousList);
  return { ...pages, list, isRefreshing: pages.isRefreshing || !!pages.previousList };
}

const useStyles = makeStyles(({ colors }) => ({
  screen: { flex: 1, backgroundColor: colors.bgMain },
  end: { minHeight: 40, justifyContent: 'center' },
}));
