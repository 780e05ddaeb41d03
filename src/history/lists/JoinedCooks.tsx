/*
 * Reads the joined cooks that the surrounding screen has requested, turns each into a record with
 * its participants, and hands the grouped result to `CookList`. Paging, refreshing and failures
 * are passed along in `pages`.
 */
import { memo, useMemo } from 'react';
import { GetCookingHistoryUsersDocument } from '@/cloud/graphql/documents/cookingHistory';
import { withoutNulls } from '@/cloud/graphql/useNoNull';
import { usePagedQuery } from '@/cloud/graphql/usePagedQuery';
import { groupCookingHistoryByDate } from '@/history/records/calendarLabels';
import { getJoinedCookParticipants } from '@/history/records/cookParticipants';
import { readCookRecord } from '@/history/records/historyData';
import { useToday } from '@/ui/shared/useToday';
import { CookList, storedPages } from './CookList';
import { HistoryCard } from './HistoryCard';

/** Other users' cooks that the user has joined, grouped by the date of joining. */
export const JoinedCooks = memo(function JoinedCooks() {
  // Selects the wrapper only if it contains a list. Otherwise `pages.list` is empty, and
  // `CookList` shows a failure or the loader instead of saying that there are no cooks.
  const pages = usePagedQuery(
    GetCookingHistoryUsersDocument,
    ({ cookingHistoryUsers }) => cookingHistoryUsers?.cooking_history_users && cookingHistoryUsers,
    storedPages,
  );
  const stored = pages.list?.cooking_history_users;
  // Not used in the calculation, but a new day must group the cooks again, as yesterday's titles
  // would be wrong.
  const today = useToday();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the titles depend on today's date
  const sections = useMemo(() => {
    // Drops nulls first. An entry without its cook still gets a record, made from an empty object.
    const cooks = withoutNulls(stored ?? []).map(
      ({ cooking_history_user_id: id, created_at, cooking_history: cook = {} }) => ({
        id,
        created_at,
        record: readCookRecord(cook),
        people: getJoinedCookParticipants(cook),
      }),
    );
    return groupCookingHistoryByDate(cooks);
  }, [stored, today]);
  return (
    <CookList
      sections={sections}
      pages={pages}
      getKey={({ id }) => id}
      renderCook={({ record, created_at, people }) => (
        <HistoryCard record={record} date={created_at} people={people} />
      )}
    />
  );
});
