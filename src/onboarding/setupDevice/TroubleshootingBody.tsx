import { i18n } from '@/i18n/i18n';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';

function showFactoryReset() {
  const t = i18n.bind('portal', 'factoryResetModal');
  return modalPortal.show('InfoModal', { size: 'large', title: t('title'), description: t('description') });
}

/** What helps when a cooker or a hub isn't found. */
export function TroubleshootingBody({ shortCode }: { shortCode: string }) {
  const { t } = useTranslation('portal', { keyPrefix: 'troubleshootSetupDeviceDrawer' });
  const own = useOwnDialog();
  return (
    <Typography variant="headline" color="surfaceSecondary">
      <Trans
        t={t}
        i18nKey="body"
        context={shortCode}
        components={[<Typography key="reset" color="textAccent" onPress={() => own(showFactoryReset())} />]}
      />
    </Typography>
  );
}
