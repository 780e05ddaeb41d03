import { i18n } from './i18n';

/** Formats a percentage: "50%", with a space before the sign in French. */
export const formatPercent = (percentage: number): string =>
  i18n.t('cookerProgress.percentage', { percentage });
