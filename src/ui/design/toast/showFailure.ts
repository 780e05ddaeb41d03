import { i18n } from '@/i18n/i18n';
import { toasts } from './toasts';

type Text = 'likeNotChanged' | 'linkNotMade' | 'linkNotOpened' | 'nameNotSaved' | 'privacyNotChanged';

/** Tells the user in a toast that something failed. Use it if nothing else on the screen shows the failure. */
export const showFailure = (text: Text): void =>
  toasts.show({
    type: 'custom',
    text1: i18n.t(`error.${text}`),
    text2: i18n.t('error.somethingWentWrong'),
    props: { type: 'error', icon: 'caution' },
  });
