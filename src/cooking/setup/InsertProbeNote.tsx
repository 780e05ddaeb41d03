import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { type ComingCook, isStillHotSelector } from '@/state/device/comingCook';
import { AlertText } from '@/ui/design/controls/AlertText';
import type { TypographyProps } from '@/ui/design/theme/Typography';

interface Props extends Pick<TypographyProps, 'textAlign'> {
  cooks: readonly ComingCook[];
}

/**
 * Says that a probe belongs into the food, while one is still in the last food or in the fire. It stands beside the button that begins
 * these cooks, which works all the same.
 */
export function InsertProbeNote({ cooks, textAlign = 'center' }: Props) {
  const { t } = useTranslation('portal', { keyPrefix: 'insertProbeModal' });
  const isDue = useAppSelector((state) => cooks.some((cook) => isStillHotSelector(state, cook)));
  return (
    <AlertText variant="footnote" color="textDestructiveSecondary" textAlign={textAlign}>
      {isDue ? t('description') : undefined}
    </AlertText>
  );
}
