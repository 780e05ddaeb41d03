/*
 * Renders a help text with a part that can be pressed to open a second dialog about the factory
 * reset.
 */
import { i18n } from '@/i18n/i18n';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';

/**
 * Called from a press, where hooks aren't allowed, so it reads its texts from `i18n` directly.
 */
function showFactoryReset() {
  const t = i18n.bind('portal', 'factoryResetModal');
  return modalPortal.show('InfoModal', { size: 'large', title: t('title'), description: t('description') });
}

/** Help for a cooker or a hub that isn't found. */
export function TroubleshootingBody({ shortCode }: { shortCode: string }) {
  const { t } = useTranslation('portal', { keyPrefix: 'troubleshootSetupDeviceDrawer' });
  // Ties the second dialog to this view: when the help closes because the hub was found, the
  // dialog above it closes too.
  const own = useCloseDialogWithView();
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
