import { memo } from 'react';
import { APPLIANCE_LIMIT } from '@/base/catalogue/appliances';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

export const ApplianceLimitReachedDrawer = memo(function ApplianceLimitReachedDrawer() {
  const { t } = useTranslation('portal', { keyPrefix: 'applianceLimitReachedDrawer' });
  const hide = useDialogHide();
  const styles = useStyles();
  return (
    <DrawerComponent title={t('title')}>
      <Typography variant="headline" color="textPrimary" textAlign="center">
        {t('description', { limit: APPLIANCE_LIMIT })}
      </Typography>
      <Button variant="secondary" size="large" onPress={hide} style={styles.button}>
        {t('button')}
      </Button>
    </DrawerComponent>
  );
});

const useStyles = makeStyles(({ spacing }) => ({ button: { marginTop: spacing.xl } }));
