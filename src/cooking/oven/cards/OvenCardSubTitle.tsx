import { memo, type ReactNode } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { useLines } from '@/ui/design/controls/useLines';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { OvenTimeProps } from './OvenCardTitle';
import { useTimeTitle } from './useTimeTitle';

interface Props extends OvenTimeProps {
  /** A text or a ready view; an empty text shows the timer. */
  value?: ReactNode;
  color?: ColorName;
}

/** The line under an oven card's title. */
export const OvenCardSubTitle = memo(function OvenCardSubTitle({ value, ...rest }: Props) {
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
  const lines = useLines();
  const isClock = value !== undefined && remainingTime > 0 && processTimestamp > 0;
  const time = useTimeTitle({ remainingTime, processTimestamp, enabled: isClock && isEnabled });
  return (
    <Typography variant="headline" color={color} textAlign="center" numberOfLines={lines(1)}>
      {value || t('remaining', { time })}
    </Typography>
  );
}
