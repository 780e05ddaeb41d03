import { i18n } from '@/i18n/i18n';
import { toasts } from './toasts';

const VISIBILITY_MS = 10_000;

/** Says that an appliance didn't do what it was told. */
export function showCommandFailure(deviceName: string, visibilityTime = VISIBILITY_MS): void {
  toasts.show({
    type: 'custom',
    text1: i18n.t('error.ovenCommandFailureTitle'),
    text2: i18n.t('error.ovenCommandFailureBody', { deviceName }),
    visibilityTime,
    props: { type: 'error', icon: 'caution' },
  });
}
