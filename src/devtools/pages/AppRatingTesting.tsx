import { memo } from 'react';
import { timeAgo } from '@/i18n/timeAgo';
import { useAppSelector, useSlice } from '@/state/access/hooks';
import { calculateTotalPoints } from '@/state/appRating/rules';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeveloperPage } from './DeveloperPage';

const readAge = (time: number) => timeAgo(new Date(time).toISOString(), Date.now());

/** Shows the data that decides when the app asks the user for a rating. */
const AppRatingTesting = memo(function AppRatingTesting() {
  const { sliceState, sliceActions } = useSlice('AppRating');
  const { ratingAttempt, coreTasksAccomplished } = sliceState;
  const installTime = useAppSelector((state) => state.App.deviceInfo.FIRST_INSTALL_TIME);
  const { timestamp } = ratingAttempt;
  return (
    <DeveloperPage
      title="App Rating Testing"
      footer={[
        {
          children: 'clear info',
          variant: 'outlined',
          onPress: () => sliceActions.clearInfoForTesting(),
        },
      ]}
    >
      <DeprecatedListItem
        description="Total Points"
        actionTitle={`${calculateTotalPoints(coreTasksAccomplished)} points`}
      />
      <DeprecatedListItem
        description="Last rating attempt"
        actionTitle={timestamp ? readAge(timestamp) : 'N/A'}
      />
      <DeprecatedListItem
        description="App install time"
        actionTitle={readAge(Number(installTime ?? Date.now()))}
      />
    </DeveloperPage>
  );
});
export default AppRatingTesting;
