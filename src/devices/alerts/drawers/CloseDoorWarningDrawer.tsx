/*
 * Warns about the oven door during a cook and counts down the time that is left. `useOvenCook`
 * supplies the session, the subtitle and the timestamp. The remaining time and that timestamp go
 * to `CookEndingTimer` as a pair, since it counts on from the moment of the report.
 */
import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { CookEndingTimer } from './CookEndingTimer';
import { useOvenCook } from './useOvenCook';
import { WarningDrawer } from './WarningDrawer';

export const CloseDoorWarningDrawer = memo(function CloseDoorWarningDrawer({
  sessionId,
}: DialogProps['CloseDoorWarningDrawer']) {
  // The timer's `closeDoor` origin reads its `cookEnding` text under this same prefix, so keep the
  // two in step.
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.closeDoor' });
  const { session, timestamp, subtitle } = useOvenCook(sessionId);
  return (
    <WarningDrawer
      title={t('title')}
      subtitle={subtitle}
      buttons={[{ children: t('button'), variant: 'transparent', closeOnPress: true }]}
    >
      <Typography variant="headline" color="surfaceSecondary" textAlign="center">
        {t('body')}
      </Typography>
      <CookEndingTimer
        remainingTime={session.state_remaining_time ?? 0}
        processTimestamp={timestamp}
        origin="closeDoor"
      />
    </WarningDrawer>
  );
});
