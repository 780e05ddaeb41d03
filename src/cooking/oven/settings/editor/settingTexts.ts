import { useTranslation } from '@/i18n/useTranslation';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import type { OvenCookMethod } from '../types';

/** A running function never shows less: the oven may need a while to end it. */
const LEAST_REMAINING_SEC = 60;

/** What the cards of a cook's settings say in the same way. */
export function useSettingTexts(hasProbe: boolean) {
  const { t } = useTranslation('components', { keyPrefix: 'toafCookSettings' });
  return {
    t,
    /** The rows then have no room for anything beside them. */
    isLarge: useHasLargeTexts(),
    ovenTemp: t(hasProbe ? 'ovenTemp' : 'temp'),
    /** The icon of the oven's heat, which needs to be told apart from the food's. */
    ovenIcon: hasProbe ? ('oven' as const) : undefined,
    formatLevel: (level: 0 | 1) => t(`common:tempLevel.${level}`),
    formatRest: (restTime: number | undefined) =>
      restTime ? t('common:cookTime', { val: restTime }) : t('set'),
    formatTime: ({ cooking_time, adjust_in_seconds }: OvenCookMethod, remaining?: number) =>
      t('common:cookTime', {
        val: remaining ? Math.max(remaining, LEAST_REMAINING_SEC) : (cooking_time ?? 0),
        smallestUnit: adjust_in_seconds ? 'second' : 'minute',
      }),
  };
}
