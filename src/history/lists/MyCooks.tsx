/*
 * Turns the stored pages of the user's cooking history into dated sections of swipeable cards.
 * Each response passes through usePagedQuery, cooks whose IDs are in the History slice's
 * deletedIds are dropped, and the rest are parsed, given their participants and grouped by
 * calendar label. CookList gets both the sections and the paging state. The user and the profile
 * are read separately, since they supply the user's own entry among the participants.
 */
import { memo, useMemo } from 'react';
import Animated, { LinearTransition, SlideOutLeft } from 'react-native-reanimated';
import { GetCookingHistoryDocument } from '@/cloud/graphql/documents/cookingHistory';
import { GetBasicProfilesDocument } from '@/cloud/graphql/documents/profiles';
import { useQuery } from '@/cloud/graphql/hooks';
import { withoutNulls } from '@/cloud/graphql/useNoNull';
import { usePagedQuery } from '@/cloud/graphql/usePagedQuery';
import { groupCookingHistoryByDate } from '@/history/records/calendarLabels';
import { getHistoryCardDescription } from '@/history/records/cardTexts';
import { getOwnCookParticipants } from '@/history/records/cookParticipants';
import { type CookRecord, readCookRecord } from '@/history/records/historyData';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSlice } from '@/state/access/hooks';
import { userSelector } from '@/state/auth/selectors';
import { SwipeActionRow } from '@/ui/shared/lists/SwipeActionRow';
import { useToday } from '@/ui/shared/useToday';
import { CookList, storedPages } from './CookList';
import { HistoryCard } from './HistoryCard';

/** The user's own cooks. Swiping a cook reveals the button that deletes it. */
export const MyCooks = memo(function MyCooks() {
  // The selector passes on the whole cookingHistory object, but only if it contains a list, so a
  // response without one counts as having no page.
  const pages = usePagedQuery(
    GetCookingHistoryDocument,
    ({ cookingHistory }) => cookingHistory?.cooking_history && cookingHistory,
    storedPages,
  );
  const { data: profiles } = useQuery(GetBasicProfilesDocument, { freshness: 'current' });
  const user = useAppSelector(userSelector);
  const { sliceState, sliceActions } = useSlice('History');
  const { deletedIds } = sliceState;
  const getAccessibleName = useAccessibilityNames();
  const { t } = useTranslation('common', { keyPrefix: 'calendar' });
  // Trimming matters for a cook without a name or methods: unless it is a manual cook its
  // description is empty, and only the date remains.
  const describe = ({ data, type: cookingCategory }: CookRecord, date: string | undefined) =>
    `${t('shortMonthDay', { date })} ${getHistoryCardDescription({ cookingCategory, data })}`.trim();

  const stored = pages.list?.cooking_history;
  // Undefined until the profile has loaded. Participants then show the user's first and last name,
  // and the sections are rebuilt when the profile arrives.
  const ownProfile = profiles?.profiles?.[0];
  const today = useToday();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the titles depend on today's date
  const sections = useMemo(() => {
    // Filtering comes before parsing, so the JSON of deleted cooks isn't read again.
    const cooks = withoutNulls(stored ?? [])
      .filter((cook) => !deletedIds.includes(cook.cooking_history_id))
      .map((cook) => ({
        created_at: cook.created_at,
        record: readCookRecord(cook),
        people: getOwnCookParticipants(cook, { user, profile: withoutNulls(ownProfile) }),
      }));
    return groupCookingHistoryByDate(cooks);
  }, [stored, deletedIds, ownProfile, user, today]);

  return (
    <CookList
      sections={sections}
      pages={pages}
      getKey={({ record }) => record.cooking_history_id ?? ''}
      renderCook={({ record, created_at, people }) => (
        <Animated.View layout={moving} exiting={SlideOutLeft}>
          <SwipeActionRow
            rightActions={[
              {
                icon: 'delete',
                color: 'danger',
                label: `${getAccessibleName('delete')}: ${describe(record, created_at)}`,
                // The row disappears once its ID is in deletedIds, because the filter above then
                // drops the cook.
                onPress: () => sliceActions.deleteHistory(record.cooking_history_id ?? ''),
              },
            ]}
          >
            <HistoryCard record={record} date={created_at} people={people} />
          </SwipeActionRow>
        </Animated.View>
      )}
    />
  );
});

/**
 * Shared by all rows. It may stand below the component because it is read only during rendering.
 */
const moving = LinearTransition.duration(300);
