import { useEffect, useEffectEvent } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceNameSelector } from '@/state/device/selectors';
import { toasts } from '@/ui/design/toast/toasts';

const VISIBILITY_MS = 10_000;

interface ErrorToastOptions {
  /** Of a command to the appliance; each new one is told once. */
  error: unknown;
  deviceId: string;
}

export function useErrorToast({ error, deviceId }: ErrorToastOptions): void {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const deviceName = useAppSelector((state) => deviceNameSelector(state, { deviceId }));

  const showToast = useEffectEvent(() =>
    toasts.show({
      type: 'custom',
      text1: t('ovenCommandFailureTitle'),
      text2: t('ovenCommandFailureBody', { deviceName }),
      visibilityTime: VISIBILITY_MS,
      props: { type: 'error', icon: 'caution' },
    }),
  );
  useEffect(() => {
    if (error) showToast();
  }, [error]);
}
