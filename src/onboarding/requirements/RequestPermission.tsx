/*
 * Asks the user for whatever Bluetooth still lacks, in one layout for ovens and another for
 * cookers and hubs. Both get their texts and the action of the main button from `useRequest`,
 * which derives them from the app state. Pressing the button only requests the change and keeps no
 * result here. The set-up screens stop rendering this component when `permissionRequired` turns
 * false, so the search shows again without any navigation.
 */
import { Platform } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { PermissionEnum } from '@/state/app/bluetoothRequirements';
import { useBluetoothRequirements } from '@/state/app/useBluetoothRequirements';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import { Button } from '@/ui/design/controls/Button';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { SetupLaterButton } from '../steps/SetupLaterButton';
import { withOvenView } from '../steps/withOvenScreen';

interface Props {
  deviceCategory?: string;
  deviceId?: string;
}

/** Returns texts about what is missing for Bluetooth on this phone, and the function that requests it. */
function useRequest() {
  const { t } = useTranslation('screens', { keyPrefix: 'requestPermission' });
  // The value of `permission` is also the prefix of the translation keys below, so a new
  // requirement needs its own texts ending in Title, SubTitle and Button.
  const { permission } = useBluetoothRequirements();
  const isOff = useAppSelector(deviceBtStateSelector) === 'off';
  const { turnOnBt } = useSliceActions('Bluetooth');
  const { turnOnAndroidBluetoothRequirements } = useSliceActions('App');
  const isBluetooth = permission === PermissionEnum.Bluetooth;
  // An iPhone has both a permission for Bluetooth and a switch for it. Choose the text about the one that is missing.
  const context = isBluetooth ? (Platform.OS === 'ios' && isOff ? 'ios' : 'android') : undefined;
  return {
    t,
    title: t(`${permission}Title`, { context }),
    text: t(`${permission}SubTitle`),
    button: t(`${permission}Button`, { context }),
    // Bluetooth itself is requested with `turnOnBt` on both platforms, and any other requirement
    // with the Android action. The choice must follow the same `isBluetooth` as the texts, or the
    // button would do something other than it says.
    allow: () => (isBluetooth ? turnOnBt() : turnOnAndroidBluetoothRequirements()),
  };
}

function CookerOrHubRequestPermission() {
  const { t, title, text, button, allow } = useRequest();
  return (
    <ViewWrapper
      title={{ label: title, color: 'warning' }}
      footer={[
        { children: button, onPress: allow },
        {
          children: t('notNow'),
          variant: 'text',
          color: 'neutral',
          onPress: () => openOnboardingStep(SCREENS.SKIP_DEVICE, {}),
        },
      ]}
    >
      <Typography variant="subhead1" color="neutral">
        {text}
      </Typography>
    </ViewWrapper>
  );
}

/**
 * Only this layout uses `deviceId`, which it hands to SetupLaterButton. The layout for cookers and
 * hubs takes no props.
 */
function OvenRequestPermission({ deviceId }: Props) {
  const { t, title, text, button, allow } = useRequest();
  return (
    <OnboardingLayout.Root>
      <OnboardingLayout.Header header={title} subheader={text} />
      <OnboardingLayout.Footer>
        <Button variant="primary" onPress={allow}>
          {button}
        </Button>
        <SetupLaterButton deviceId={deviceId}>{t('secondaryButton')}</SetupLaterButton>
      </OnboardingLayout.Footer>
    </OnboardingLayout.Root>
  );
}

/** Replaces screens that need Bluetooth until Bluetooth can be used. */
export const RequestPermission = withOvenView<Props>(OvenRequestPermission, CookerOrHubRequestPermission);
