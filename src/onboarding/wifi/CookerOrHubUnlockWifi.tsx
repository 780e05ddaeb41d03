import { SCREENS } from '@/navigation/screens';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { Typography } from '@/ui/design/theme/Typography';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import type { OnboardingStepProps } from '../params';
import { useOpenCloudStep } from './useJoinNetwork';
import { useSkipWifi } from './useSkipWifi';
import { useUnlockWifi } from './useUnlockWifi';
import { WifiNavBar } from './WifiNavBar';

export function CookerOrHubUnlockWifi({ route: { params = {} } }: OnboardingStepProps) {
  const { t, ssid, limitError, canJoin, join, wifi, field } = useUnlockWifi(params);
  useOpenCloudStep(params, wifi.isDone);
  const skip = useSkipWifi(params);
  return (
    <ViewWrapper
      navBar={<WifiNavBar screen={SCREENS.UNLOCK_WIFI} params={params} leftComponent="backButton" />}
      title={{ label: t('title') }}
      error={wifi.error}
      errorPosition="bottom"
      footer={[
        { children: t('button'), loading: wifi.isLoading, disabled: !canJoin, onPress: join },
        { children: t('notNow'), variant: 'text', color: 'neutral', onPress: skip },
      ]}
    >
      <Typography variant="subhead1" color="text">
        {ssid}
      </Typography>
      <DeprecatedTextInput
        {...field}
        hasCaption={true}
        maxCaptionLines={2}
        error={limitError}
        onSubmitEditing={canJoin ? join : undefined}
      />
    </ViewWrapper>
  );
}
