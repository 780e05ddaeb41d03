import { i18n } from './i18n';

/** "50%", in French with a space. */
export const formatPercent = (percentage: number): string =>
  i18n.t('cookerProgress.percentage', { percentage });
