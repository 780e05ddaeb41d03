/*
 * Draws the choices for a running cook, which depend on the kind of cook. A cook of a recipe
 * document can only be returned to, a guided recipe can also be started over, and other cooks lead
 * to the controls of their appliance. The actions go through closeDrawerThen, which closes the
 * drawer before it acts, and starting over has to be confirmed through confirmEnd before that. The
 * rows themselves come from Choice and CookUsers.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { getDeviceIcon, smartCookerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { getDocumentRoute } from '@/cooking/documents/list/findRecipeDocument';
import { useEndConfirmation } from '@/cooking/setup/useEndConfirmation';
import type { SharedCookUser } from '@/devices/sharing/cookParticipants';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useSharedUserDescription } from '@/devices/sharing/useSharedUserDescription';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useSliceActions } from '@/state/access/hooks';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import type { CookProcess } from '@/state/process/types';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { MultipleUserAvatar } from '@/ui/shared/people/MultipleUserAvatar';
import { openCook } from './openCook';

/** How long to wait for the drawer to close before the next page opens. */
const DRAWER_EXIT_MS = 600;

interface Props {
  /**
   * If undefined, the buttons act without closing the drawer.
   */
  process: CookProcess | undefined;
  sessionId: string;
  onCloseDrawer: () => void;
}

/** Buttons for a running cook, below the names of the users who share it. */
export const ProgressListItem = memo(function ProgressListItem({ process, sessionId, onCloseDrawer }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'progressDrawer' });
  const { startCookOver } = useSliceActions('Device');
  const { pushRecipe, deleteGuidedSession } = useSliceActions('GuidedCooking');
  const navigateToOverview = useNavigateToOverview();
  // Hooks must run on every render, so a missing process is replaced by defaults here instead of
  // an early return.
  const { deviceId = '', model_number: model = '', recipeId = '', recipeName, type } = process ?? {};
  const { isJoinedCook, getJoinedCookUsers, createdByMe } = useDeviceSharing({ deviceId, sessionId });
  const confirmEnd = useEndConfirmation({ deviceId, sessionId });

  // Returns a handler and does nothing by itself. The handler asks the drawer to close and runs
  // the action 600 ms later. That timeout is not cancelled, so the action also runs if this
  // component is gone by then, and it must rely only on values it has captured.
  const closeDrawerThen = (next: () => void) => () => {
    // Without a process there is no wait: the action runs at once and the drawer is left alone.
    if (!process) return next();
    onCloseDrawer();
    setTimeout(next, DRAWER_EXIT_MS);
  };
  // Passes its own texts for the question, whereas starting a recipe over leaves the wording to
  // confirmEnd. The drawer stays open until the user confirms.
  const startCookerOver = () =>
    confirmEnd(
      closeDrawerThen(() => startCookOver({ deviceId, sessionId })),
      {
        title: t('startOverTitle'),
        text: t('startOverDescription'),
        button: t('startOver'),
      },
    );
  // openCook does nothing without a device id, so the empty object is harmless.
  const returnToCook = closeDrawerThen(() => openCook(process ?? {}));
  // Nothing is restarted here: the guided session is deleted, and the user lands on the recipe's
  // overview to begin again from there.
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

  // Has to come before the check of the type, because a document's cook can have the type
  // GUIDED_COOKING too. It would otherwise get the buttons of a guided recipe, which work with
  // recipeId instead of recipeKey.
  if (isDocumentCook(process)) {
    const open = closeDrawerThen(() => navigate(...getDocumentRoute(process.recipeKey)));
    return <Choice text={t('returnToGC')} icon="guidedCooking" onPress={open} />;
  }
  if (type === COOKING_CATEGORY.GUIDED_COOKING) {
    return (
      <>
        <Choice
          text={t('returnToGC')}
          icon="guidedCooking"
          onPress={closeDrawerThen(() => pushRecipe({ recipeId, showSnackBar: false }))}
        />
        <Choice
          text={t('startOver')}
          icon="caution"
          onPress={() => confirmEnd(closeDrawerThen(startRecipeOver))}
        />
      </>
    );
  }
  const isCooker = smartCookerTypes.includes(model);
  // Both wordings below open the same page. Joining changes the text and the icon, and lets the
  // user start a cooker over.
  const isJoined = isJoinedCook({ sessionId });
  return (
    <>
      <CookUsers users={getJoinedCookUsers({ sessionId })} createdByMe={createdByMe} />
      {isJoined ? (
        <Choice text={t('returnToCook')} icon={getDeviceIcon(model)} onPress={returnToCook} />
      ) : (
        <Choice text={t('viewCook')} onPress={returnToCook} />
      )}
      {isJoined && isCooker && <Choice text={t('startOver')} icon="caution" onPress={startCookerOver} />}
    </>
  );
});

/** A row with an icon, or with an arrow if there is none. */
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

interface CookUsersProps {
  users: readonly SharedCookUser[];
  createdByMe: boolean;
}

function CookUsers({ users, createdByMe }: CookUsersProps) {
  const styles = useStyles();
  // The first user is passed as the joined one, which is undefined for an empty list.
  const description = useSharedUserDescription({ cookingUsers: users, createdByMe, joinedUser: users[0] });
  // Leaves out the whole row, including its border. The check follows the hooks, because their
  // number must not vary between renders.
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
  // The avatars extend beyond the right edge of their group, so they need a margin.
  people: { marginRight: spacing.s },
}));
