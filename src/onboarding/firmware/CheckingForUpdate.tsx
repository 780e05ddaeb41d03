/*
 * Shows a waiting page while `useUpdateCheck` looks for newer firmware. Neither variant handles a
 * result: they call the hook with the route's params and a target screen, and render the same page
 * until the screen changes. There is no button, so the user has nothing to press here.
 */
import { DeviceCategoryShortCodeMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { Spinner } from '@/ui/design/controls/Spinner';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { OnboardingStepProps } from '../params';
import { CookerOrHubSetupStepPage } from '../steps/CookerOrHubSetupStepPage';
import { OvenSetupStepPage } from '../steps/OvenSetupStepPage';
import { useOvenName } from '../steps/useOvenName';
import { withOvenScreen } from '../steps/withOvenScreen';
import { useUpdateCheck } from './useUpdateCheck';

function CookerOrHubCheckingForUpdate({ route: { params = {} } }: OnboardingStepProps) {
  const { deviceCategory = '' } = params;
  const { t } = useTranslation('screens', { keyPrefix: 'checkingForUpdate' });
  const { primary } = useTheme().colors;
  // A cooker or a hub gets a separate page as its target, which says that the firmware is up to
  // date.
  useUpdateCheck(params, SCREENS.FIRMWARE_UP_TO_DATE);
  return (
    <CookerOrHubSetupStepPage
      location={SCREENS.CHECKING_FOR_UPDATE}
      deviceCategory={deviceCategory}
      title={t('title').toUpperCase()}
      text={t('subTitle', { context: DeviceCategoryShortCodeMap[deviceCategory] })}
    >
      <DeprecatedListItem
        description={t('loading')}
        hasPadding={false}
        actionElement={<Spinner size="small" color={primary} />}
      />
    </CookerOrHubSetupStepPage>
  );
}

function OvenCheckingForUpdate({ route: { params = {} } }: OnboardingStepProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'checkingForUpdate' });
  const deviceName = useOvenName(params.deviceId ?? '');
  // An oven has no such page in between. Its target is the last step, which sees that the user
  // came from this screen and says in its subtitle that the oven is up to date. Change the two
  // together.
  useUpdateCheck(params, SCREENS.SETUP_COMPLETE);
  return (
    <OvenSetupStepPage
      step={3}
      header={t('title')}
      subheader={t('subTitle', { context: 'SO', deviceName })}
      animation="checkFwLoop"
      isLooping={true}
    />
  );
}

/** Step that checks whether there is newer firmware for an appliance that was just connected. */
export const CheckingForUpdate = withOvenScreen(OvenCheckingForUpdate, CookerOrHubCheckingForUpdate);
