import { i18n } from '@/i18n/i18n';
import { toasts } from './toasts';

type Text = 'likeNotChanged' | 'linkNotMade' | 'linkNotOpened' | 'nameNotSaved' | 'privacyNotChanged';

/** Says what didn't work, where nothing else on the screen would. */
export const showFailure = (text: Text): void =>
  toasts.show({
    type: 'custom',
    text1: i18n.t(`error.${text}`),
    text2: i18n.t('error.somethingWentWrong'),
    props: { type: 'error', icon: 'caution' },
  });
