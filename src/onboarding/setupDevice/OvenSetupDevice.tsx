/*
 * Shows the ovens found nearby as the first of three steps and lets the user choose one. The
 * search and the choice come from `useSetupDevice`, which the screen for cookers and hubs uses
 * too. Unlike that screen, this one shows the list without asking `isChosenByUser`, and it passes
 * the ID of the chosen oven to the button for setting up later.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { ListCard, ListCardPresets } from '@/ui/design/controls/listCard/ListCard';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { TitleHeader } from '@/ui/shared/screen/TitleHeader';
import { Stepper } from '@/ui/shared/steps/Stepper';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import { CorrectMobileTime } from '../requirements/CorrectMobileTime';
import { RequestPermission } from '../requirements/RequestPermission';
import { SetupLaterButton } from '../steps/SetupLaterButton';
import { getAdvertisedName } from './nearbyAppliances';
import { type SetupDeviceProps, useSetupDevice } from './useSetupDevice';
import { useTroubleshooting } from './useTroubleshooting';

/**
 * One object serves both purposes in `t`: `context` selects the variant of a text, and `shortCode`
 * fills its placeholder. It can be constant because SetupDevice opens this screen for a single
 * category.
 */
const oven = { context: 'SO', shortCode: 'SO' };

/** Lists the ovens nearby. */
export function OvenSetupDevice({ deviceCategory, params }: SetupDeviceProps) {
  const { hasTimeDrift, permissionRequired, appliances, choose, chosenId } = useSetupDevice({
    params,
    deviceCategory,
  });
  const { t } = useTranslation('screens', { keyPrefix: 'setupDevice' });
  // The condition that reports a found hub to the help is left out here, since ovens are chosen
  // from the list by hand.
  const showTroubleshooting = useTroubleshooting(deviceCategory);
  const { primary } = useTheme().colors;

  // The clock is checked before the permission, so only one request shows at a time. Hooks must
  // stay above both returns, because these conditions change while the screen is mounted.
  if (hasTimeDrift) return <CorrectMobileTime deviceCategory={deviceCategory} />;
  // `chosenId` goes along so that SetupLaterButton gets the same ID here as in the normal layout.
  if (permissionRequired) return <RequestPermission deviceCategory={deviceCategory} deviceId={chosenId} />;

  return (
    <OnboardingLayout.Root>
      <OnboardingLayout.Main>
        <Stepper totalSteps={3} currentStep={1} currentStepState="current" />
        <OnboardingLayout.Header header={t('title', oven)} subheader={t('subTitle', oven)} />
        <OnboardingLayout.Group>
          <TitleHeader
            title={t('scanTitle', oven)}
            rightComponent={<Spinner size="small" color={primary} />}
          />
          {appliances.map((appliance) => (
            <ListCard
              key={appliance.id}
              title={getAdvertisedName(appliance)}
              rightIcon={ListCardPresets.Arrow}
              onPress={() => choose(appliance)}
            />
          ))}
        </OnboardingLayout.Group>
      </OnboardingLayout.Main>
      <OnboardingLayout.Footer>
        <OnboardingLayout.TextButton
          infoText={t('button', oven)}
          buttonText={t('troubleshootButton')}
          onPress={showTroubleshooting}
        />
        <SetupLaterButton deviceId={chosenId}>{t('setupLaterButton')}</SetupLaterButton>
      </OnboardingLayout.Footer>
    </OnboardingLayout.Root>
  );
}
