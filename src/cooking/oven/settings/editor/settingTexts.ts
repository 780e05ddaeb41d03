import { useTranslation } from '@/i18n/useTranslation';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import type { OvenCookMethod } from '../types';

/** Shortest remaining time shown for a running cooking function: the oven may take a while to end it. */
const LEAST_REMAINING_SEC = 60;

/** Texts that all cards of a cook's settings share. */
export function useSettingTexts(hasProbe: boolean) {
  const { t } = useTranslation('components', { keyPrefix: 'toafCookSettings' });
  return {
    t,
    /** Whether texts are large. Rows then have no room for two texts side by side. */
    isLarge: useHasLargeTexts(),
    ovenTemp: t(hasProbe ? 'ovenTemp' : 'temp'),
    /** Icon of the oven's temperature. Only needed if the food's temperature is shown, too. */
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
