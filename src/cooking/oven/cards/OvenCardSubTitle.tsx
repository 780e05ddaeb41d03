/*
 * Draws the line below the title of an oven's card: a view from the caller, a text, or the
 * remaining time. Views are returned directly, while strings and a missing value go to `TextLine`,
 * which alone runs the timer hook.
 */
import { memo, type ReactNode } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { OvenTimeProps } from './OvenCardTitle';
import { useTimeTitle } from './useTimeTitle';

interface Props extends OvenTimeProps {
  /** Text or view. If the text is empty, the timer is shown. */
  value?: ReactNode;
  color?: ColorName;
}

export const OvenCardSubTitle = memo(function OvenCardSubTitle({ value, ...rest }: Props) {
  // `null` is returned here too and leaves the line out, whereas `undefined` goes on to
  // `TextLine`.
  if (value !== undefined && typeof value !== 'string') return value;
  return <TextLine {...rest} value={value} />;
});

function TextLine({
  value,
  color = 'textSecondary',
  remainingTime = 0,
  processTimestamp = 0,
  isEnabled = false,
}: Props & { value: string | undefined }) {
  const { t } = useTranslation('components', { keyPrefix: 'ovenCardSubtitle' });
  const lines = useLineLimit();
  // The clock needs seconds left and the time of the report. With the defaults of 0 it stays off,
  // even if `isEnabled` is true.
  const isClock = value !== undefined && remainingTime > 0 && processTimestamp > 0;
  const time = useTimeTitle({ remainingTime, processTimestamp, enabled: isClock && isEnabled });
  return (
    <Typography variant="headline" color={color} textAlign="center" numberOfLines={lines(1)}>
      {value || t('remaining', { time })}
    </Typography>
  );
}
