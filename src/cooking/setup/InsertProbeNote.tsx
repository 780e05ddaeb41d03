import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { isProbeTooHotSelector, type UpcomingCook } from '@/state/device/upcomingCook';
import { AlertText } from '@/ui/design/controls/AlertText';
import type { TypographyProps } from '@/ui/design/theme/Typography';

interface Props extends Pick<TypographyProps, 'textAlign'> {
  cooks: readonly UpcomingCook[];
}

/**
 * Reminds the user to insert the probe into the food. Shown while the probe is too hot, for example because it is still
 * in the last food or over the fire. Place the note beside the button that starts the cooks. The button stays enabled.
 */
export function InsertProbeNote({ cooks, textAlign = 'center' }: Props) {
  const { t } = useTranslation('portal', { keyPrefix: 'insertProbeModal' });
  const isProbeTooHot = useAppSelector((state) => cooks.some((cook) => isProbeTooHotSelector(state, cook)));
  return (
    <AlertText variant="footnote" color="textDestructiveSecondary" textAlign={textAlign}>
      {isProbeTooHot ? t('description') : undefined}
    </AlertText>
  );
}
