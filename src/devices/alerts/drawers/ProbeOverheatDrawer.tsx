/*
 * Warns that a probe is too hot and counts down the time left in the oven's current state. The
 * drawer sends no command: its button closes it, and useOvenCook does the same when the cook is
 * over.
 */
import { memo } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { CookEndingTimer } from './CookEndingTimer';
import { useOvenCook } from './useOvenCook';
import { WarningDrawer } from './WarningDrawer';

export const ProbeOverheatDrawer = memo(function ProbeOverheatDrawer({
  sessionId,
}: DialogProps['ProbeOverheatDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.probeOverheat' });
  const { session, timestamp, subtitle } = useOvenCook(sessionId);
  // These hero props replace the caution icon that WarningDrawer sets by default. A missing
  // remaining time counts as 0.
  return (
    <WarningDrawer
      heroIcon="probeError"
      heroType="illustration"
      title={t('title')}
      subtitle={subtitle}
      titleColor="textDestructionPrimary"
      buttons={[{ children: t('button'), variant: 'transparent', closeOnPress: true }]}
    >
      <CookEndingTimer
        remainingTime={session.state_remaining_time ?? 0}
        processTimestamp={timestamp}
        origin="overheat"
      />
      <Typography variant="headline" color="textDestructiveSecondary" textAlign="center">
        {t('subBody')}
      </Typography>
    </WarningDrawer>
  );
});
