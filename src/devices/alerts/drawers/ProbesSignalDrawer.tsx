/*
 * Lists the lost probes in the subtitle and explains below what to do, with a link to support
 * inside the text. The names come from the store and the number of addresses selects the wording
 * of the title and the description. Trans places the link where the translation wants it.
 */
import { memo } from 'react';
import { probeTitleSelector } from '@/devices/alerts/notices/noticeTexts';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { probeHubNameSelector } from '@/state/device/docks';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Typography } from '@/ui/design/theme/Typography';
import { useContactUs } from '@/ui/shared/contact/useContactUs';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { WarningDrawer } from './WarningDrawer';

/** Explains how to reconnect probes that their hubs have lost. */
export const ProbesSignalDrawer = memo(function ProbesSignalDrawer({
  probeAddresses,
}: DialogProps['ProbesSignalDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'probeConnectivityDrawer' });
  const { handleContactSupport } = useContactUs();
  const hide = useDialogHide();
  const count = probeAddresses.length;
  // A probe without a hub name yields an empty list, which flatMap drops, so no stray bullet
  // appears. Two probes might read "Brisket (Probe 2) • Probe 3". Joining inside the selector
  // gives a string, which compares equal as long as the names stay the same.
  const names = useAppSelector((state) =>
    probeAddresses
      .map((probeAddress) => ({ probeAddress }))
      .flatMap((probe) => (probeHubNameSelector(state, probe) && probeTitleSelector(state, probe)) || [])
      .join(' • '),
  );
  // The drawer is told to close first, so that it doesn't stay open over the contact view.
  const contact = () => {
    hide();
    handleContactSupport();
  };
  return (
    <WarningDrawer
      title={t('title', { count })}
      subtitle={names}
      titleColor="textDestructiveSecondary"
      buttons={[{ children: t('button'), variant: 'transparent', closeOnPress: true }]}
    >
      <Typography variant="headline" color="surfaceSecondary" textAlign="center">
        <Trans
          t={t}
          i18nKey="description"
          count={count}
          components={[<Typography key="support" variant="headline" color="textAccent" onPress={contact} />]}
        />
      </Typography>
    </WarningDrawer>
  );
});
