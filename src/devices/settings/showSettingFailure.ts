/*
 * Shows a failed change of a setting as an error toast, with a fixed title above the text for the
 * given error.
 */
import type { PromiseError } from '@/base/errors';
import { getErrorText } from '@/i18n/getErrorText';
import { i18n } from '@/i18n/i18n';
import { toasts } from '@/ui/design/toast/toasts';

export function showSettingFailure(failure: Partial<PromiseError>): void {
  toasts.show({
    type: 'custom',
    text1: i18n.t('error.failedToUpdate'),
    text2: getErrorText(failure),
    props: { type: 'error', icon: 'caution' },
  });
}
