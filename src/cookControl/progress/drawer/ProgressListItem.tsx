import { memo } from 'react';
import { View } from 'react-native';
import { getDeviceIcon, smartCookerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { findDocumentPage } from '@/cooking/documents/list/findRecipeDocument';
import { useEndQuestion } from '@/cooking/setup/useEndQuestion';
import type { SharedCookUser } from '@/devices/sharing/cookPeople';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useSharedUserDescription } from '@/devices/sharing/useSharedUserDescription';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useSliceActions } from '@/state/access/hooks';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import type { CookProcess } from '@/state/process/types';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { MultipleUserAvatar } from '@/ui/shared/people/MultipleUserAvatar';
import { openCook } from './openCook';

/** The drawer goes down before the next screen comes. */
const DRAWER_EXIT_MS = 600;

interface Props {
  process: CookProcess | undefined;
  sessionId: string;
  onCloseDrawer: () => void;
}

/** The ways back into a running cook, under the people who share it. */
export const ProgressListItem = memo(function ProgressListItem({ process, sessionId, onCloseDrawer }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'progressDrawer' });
  const { startCookOver } = useSliceActions('Device');
  const { pushRecipe, deleteGuidedSession } = useSliceActions('GuidedCooking');
  const navigateToOverview = useNavigateToOverview();
  const { deviceId = '', model_number: model = '', recipeId = '', recipeName, type } = process ?? {};
  const { isJoinedCook, getJoinedCookUsers, createdByMe } = useDeviceSharing({ deviceId, sessionId });
  const askToEnd = useEndQuestion({ deviceId, sessionId });

  const leaveFor = (next: () => void) => () => {
    if (!process) return next();
    onCloseDrawer();
    setTimeout(next, DRAWER_EXIT_MS);
  };
  const startCookerOver = () =>
    askToEnd(
      leaveFor(() => startCookOver({ deviceId, sessionId })),
      {
        title: t('startOverTitle'),
        text: t('startOverDescription'),
        button: t('startOver'),
      },
    );
  const returnToCook = leaveFor(() => openCook(process ?? {}));
  function startRecipeOver() {
    deleteGuidedSession({ recipeId });
    navigateToOverview({
      screenName: SCREENS.HOME_MAIN,
      sectionName: 'process_carousel',
      sectionContent: 'In-Progress',
      componentName: 'in_progress_card',
      recipeId,
      recipeName,
      screenLocation: 'in_progress',
      recipeDeviceUsed: model,
    });
  }

  if (isDocumentRecord(process)) {
    const open = leaveFor(() => navigate(...findDocumentPage(process.recipeKey)));
    return <Choice text={t('returnToGC')} icon="guidedCooking" onPress={open} />;
  }
  if (type === COOKING_CATEGORY.GUIDED_COOKING) {
    return (
      <>
        <Choice
          text={t('returnToGC')}
          icon="guidedCooking"
          onPress={leaveFor(() => pushRecipe({ recipeId, showSnackBar: false }))}
        />
        <Choice text={t('startOver')} icon="caution" onPress={() => askToEnd(leaveFor(startRecipeOver))} />
      </>
    );
  }
  const isCooker = smartCookerTypes.includes(model);
  const isJoined = isJoinedCook({ sessionId });
  return (
    <>
      <People users={getJoinedCookUsers({ sessionId })} createdByMe={createdByMe} />
      {isJoined ? (
        <Choice text={t('returnToCook')} icon={getDeviceIcon(model)} onPress={returnToCook} />
      ) : (
        <Choice text={t('viewCook')} onPress={returnToCook} />
      )}
      {isJoined && isCooker && <Choice text={t('startOver')} icon="caution" onPress={startCookerOver} />}
    </>
  );
});

/** A row without an icon has an arrow. */
function Choice({ text, icon, onPress }: { text: string; icon?: AnyIconName; onPress: () => void }) {
  return (
    <DeprecatedListItem
      description={text}
      numberOfLines={2}
      actionElement={icon && <DeprecatedIcon name={icon} size={24} color="text" />}
      hasArrow={!icon}
      hasTopBorder={true}
      role="button"
      onPress={onPress}
    />
  );
}

interface PeopleProps {
  users: readonly SharedCookUser[];
  createdByMe: boolean;
}

function People({ users, createdByMe }: PeopleProps) {
  const styles = useStyles();
  const description = useSharedUserDescription({ cookingUsers: users, createdByMe, joinedUser: users[0] });
  if (!description) return null;
  return (
    <DeprecatedListItem
      description={description}
      numberOfLines={3}
      hasTopBorder={true}
      actionElement={
        <View style={styles.people}>
          <MultipleUserAvatar
            userProfiles={users.map((user) => ({ ...user, userId: user.userId ?? '' }))}
            size="compact"
          />
        </View>
      }
    />
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  // Small avatars stand out of their group.
  people: { marginRight: spacing.s },
}));
