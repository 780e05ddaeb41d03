import { i18n } from '@/i18n/i18n';
import { toasts } from './toasts';

/** Says why a heart goes back to what it was. */
export const showLikeFailure = (): void =>
  toasts.show({
    type: 'custom',
    text1: i18n.t('error.likeNotChanged'),
    text2: i18n.t('error.somethingWentWrong'),
    props: { type: 'error', icon: 'caution' },
  });
