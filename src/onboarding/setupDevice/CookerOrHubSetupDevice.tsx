/*
 * Shows the search for a cooker or a hub, while `useSetupDevice` supplies the appliances found and
 * the functions to choose one. A wrong clock or a missing permission replaces the whole screen.
 * Otherwise the user picks from a list or, if `isChosenByUser` is false, just sees the
 * instructions until a hub has been chosen without a press. The short code of the category serves
 * as the translation context and so selects the wording.
 */
import { View } from 'react-native';
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { Spinner } from '@/ui/design/controls/Spinner';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { Gif } from '@/ui/shared/gif/Gif';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { CorrectMobileTime } from '../requirements/CorrectMobileTime';
import { RequestPermission } from '../requirements/RequestPermission';
import { SetupStepNavBar } from '../steps/SetupStepNavBar';
import { useScreenContent } from '../steps/useScreenContent';
import { getAdvertisedName, hasDisplay } from './nearbyAppliances';
import { type SetupDeviceProps, useSetupDevice } from './useSetupDevice';
import { useTroubleshooting } from './useTroubleshooting';

/** Lists the appliances nearby, or waits for a hub that the user has put into pairing mode. */
export function CookerOrHubSetupDevice({ deviceCategory, params }: SetupDeviceProps) {
  const { hasTimeDrift, permissionRequired, appliances, isChosenByUser, choose, chooseAgain } =
    useSetupDevice({ params, deviceCategory });
  const context = DeviceCategoryShortCodeMap[deviceCategory];
  const { t } = useTranslation('screens', { keyPrefix: 'setupDevice' });
  const { t: tInfo } = useTranslation('portal', { keyPrefix: 'setupDeviceInfoModal' });
  const navigation = useAppNavigation();
  // The second argument becomes true once an appliance without a display has been found, and help
  // that is still open then closes, whether the hub is paired at once or only listed. For
  // categories with a display it stays false, as it does for unknown ones, because `hasDisplay`
  // falls back to true.
  const showTroubleshooting = useTroubleshooting(
    deviceCategory,
    !hasDisplay(deviceCategory) && appliances.length > 0,
  );
  const { primary } = useTheme().colors;
  const styles = useStyles();
  // The title gets its info icon only with `hasInfo`, and the animation is left out if there is no
  // `gif`.
  const { progress, gif, hasInfo } = useScreenContent({
    screenLocation: SCREENS.SETUP_DEVICE,
    deviceCategory,
    isReconnect: params.isReconnect,
  });

  // Keep all hooks above these returns. Both conditions can change while the screen is mounted,
  // and React needs the same hooks in the same order in each render. The clock comes first, so a
  // user who lacks both sees the request for the permission only after correcting the time.
  if (hasTimeDrift) return <CorrectMobileTime />;
  if (permissionRequired) return <RequestPermission />;

  const showInfo = () =>
    modalPortal.show('InfoModal', {
      isInfo: true,
      description: tInfo('description', { shortCode: context }),
    });
  // If the hook supplies `chooseAgain`, it takes over the button for not now, which then leads
  // back to choosing a category. Without it, the button opens the step for skipping.
  return (
    <ViewWrapper
      navBar={<SetupStepNavBar progress={progress} hasSteps={!params.connectToBtOnly} />}
      title={{
        // If a link has opened the set-up, the user selects the hub from the list, like a cooker.
        label: t(params.isLinked ? 'title_SC' : 'title', { context }),
        ...(hasInfo && { icon: 'infoSquare', onInfo: showInfo }),
      }}
      footer={[
        { children: t('button', { context }), onPress: showTroubleshooting },
        {
          children: t('notNow'),
          variant: 'text',
          color: 'neutral',
          onPress: chooseAgain ?? (() => navigation.navigate(SCREENS.SKIP_DEVICE)),
        },
      ]}
    >
      <Typography variant="subhead1" color="neutral" style={styles.text}>
        {t('subTitle', { context })}
      </Typography>
      {isChosenByUser && (
        <View>
          <DeprecatedListItem
            title={t('searchingForAppliances')}
            titleVariant="subhead1"
            titleTextTransform="none"
            color="neutral"
            hasPadding={false}
            actionElement={<Spinner size="small" color={primary} />}
          />
          {appliances.map((appliance) => (
            <DeprecatedListItem
              key={appliance.id}
              title={getAdvertisedName(appliance)}
              titleVariant="subhead1"
              titleTextTransform="none"
              hasPadding={false}
              hasTopBorder={true}
              hasArrow={true}
              onPress={() => choose(appliance)}
            />
          ))}
        </View>
      )}
      {gif && <Gif name={gif} />}
    </ViewWrapper>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ text: { marginBottom: spacing.m } }));
