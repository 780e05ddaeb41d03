/*
 * Asks for the chosen network's password and stays open until the oven has reached the cloud.
 * `useUnlockWifi` supplies the field and the join, the button reflects the cloud progress, and
 * after a success the screen moves on by itself.
 */
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { Button } from '@/ui/design/controls/Button';
import { Icon } from '@/ui/design/controls/Icon';
import { TextInput } from '@/ui/design/controls/TextInput';
import { Typography } from '@/ui/design/theme/Typography';
import { LoadingButton } from '@/ui/shared/progress/LoadingButton';
import { OnboardingLayout } from '../layout/OnboardingLayout';
import type { OnboardingStepProps } from '../params';
import { useAutoAdvance } from '../steps/useAutoAdvance';
import { useStepAfterCloud } from '../steps/useStepAfterCloud';
import { ErrorLine } from './ErrorLine';
import { useUnlockWifi } from './useUnlockWifi';

/** How long the button shows that the oven is connected. */
const SUCCESS_SHOWN_MS = 2500;

export function OvenUnlockWifi({ route: { params = {} } }: OnboardingStepProps) {
  const { t, ssid, limitError, canJoin, join, cloud, field } = useUnlockWifi(params);
  const { goBack } = useAppNavigation();
  // `useStepAfterCloud` is a hook, so it has to run in each render and not just when
  // `cloud.isDone` becomes true.
  useAutoAdvance(cloud.isDone, SUCCESS_SHOWN_MS, useStepAfterCloud(params));
  // Selects the variant of the button's text. After a failure neither flag is set, so the phase is
  // undefined again and the user can retry with the same password.
  const phase = (cloud.isLoading && 'loading') || (cloud.isDone && 'success') || undefined;
  // Also guards the keyboard's submit key, which the button's `disabled` doesn't cover. Without
  // it, submitting could start another join during loading or after the success.
  const isReady = canJoin && phase === undefined;
  return (
    <OnboardingLayout.Root>
      <OnboardingLayout.Main>
        <OnboardingLayout.Header header={t('title', { context: 'SO' })} />
        <OnboardingLayout.Group>
          <Typography color="textPrimary">{ssid}</Typography>
          <TextInput {...field} hasError={Boolean(limitError)} onSubmitEditing={isReady ? join : undefined} />
          <ErrorLine text={limitError} />
        </OnboardingLayout.Group>
      </OnboardingLayout.Main>
      <OnboardingLayout.Footer>
        <ErrorLine text={cloud.error} />
        <LoadingButton
          variant="primary"
          isLoading={cloud.isLoading}
          rightComponent={cloud.isDone && <Icon name="check" color="textTertiary" />}
          disabled={!isReady}
          onPress={join}
        >
          {t('button', { context: phase })}
        </LoadingButton>
        <Button variant="transparent" disabled={cloud.isLoading} onPress={goBack}>
          {t('secondaryButton')}
        </Button>
      </OnboardingLayout.Footer>
    </OnboardingLayout.Root>
  );
}
