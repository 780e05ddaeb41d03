import { memo } from 'react';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Typography } from '@/ui/design/theme/Typography';
import { useContactUs } from '@/ui/shared/contact/useContactUs';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { WarningDrawer } from './WarningDrawer';

/** What helps when hubs don't hear their probes. */
export const ProbesSignalDrawer = memo(function ProbesSignalDrawer({
  probeAddresses,
}: DialogProps['ProbesSignalDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'probeConnectivityDrawer' });
  const { handleContactSupport } = useContactUs();
  const hide = useDialogHide();
  const count = probeAddresses.length;
  const contact = () => {
    hide();
    handleContactSupport();
  };
  return (
    <WarningDrawer
      title={t('title', { count })}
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
