/*
 * Announces that a probe will be needed and lets the user continue or go back. Both buttons close
 * the drawer, but only the first calls onContinue. The state of the checkbox goes straight to
 * onChecked, so remembering it is up to the caller.
 */
import { memo } from 'react';
import { HelpText, openProbeCompatibility, textLink } from '@/cooking/setup/probeHelp';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { hasProbesSelector } from '@/state/device/probeSelectors';
import { InfoDrawer } from '@/ui/shared/dialogs/InfoDrawer';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/** Tells the user that a preset needs a probe, before they choose it. */
export const ProbeRequiredDrawer = memo(function ProbeRequiredDrawer({
  onContinue,
  onChecked,
}: DialogProps['ProbeRequiredDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'probeRequiredDrawer' });
  // Users who already have a probe don't need the paragraph with the link about compatible probes,
  // so it is left out for them.
  const hasProbes = useAppSelector(hasProbesSelector);
  return (
    <InfoDrawer
      heroIcon="thermometer"
      iconSize="large"
      title={t('title')}
      bodyText={t('withProbeDescription')}
      bodyComponent={
        !hasProbes && (
          <HelpText>
            <Trans t={t} i18nKey="withoutProbeDescription" components={[textLink(openProbeCompatibility)]} />
          </HelpText>
        )
      }
      hasCheck={true}
      onChecked={onChecked}
      buttons={[
        { children: t('button1'), variant: 'primary', closeOnPress: true, onPress: onContinue },
        { children: t('button2'), variant: 'transparent', textTransform: 'none', closeOnPress: true },
      ]}
    />
  );
});
