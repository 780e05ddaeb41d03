/*
 * Tells the user that a hub has reached its limit of registered probes, and offers to remove some.
 * The first button leaves for the screen where probes are removed, while the second only closes
 * the drawer, so a dialog that opened it stays as it was.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useSmartThermometer } from '@/state/device/useSmartThermometer';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { PortalDrawer } from '@/ui/design/legacy/drawer/PortalDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

export function ProbeLimitReachedDrawer({ deviceId, onLeave }: DialogProps['ProbeLimitReachedDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'probeLimitReachedDrawer' });
  const { registeredProbeLimit } = useSmartThermometer({ deviceId });
  const hide = useDialogHide();
  const styles = useStyles();
  const { deviceInfo } = useTheme();

  // Calls onLeave so that the opener can close its own dialog; RegisterProbeModal passes its hide
  // function. Both dialogs are told to close before the navigation, so that they don't cover the
  // new screen. The second button must not call onLeave, because the user stays.
  function deregister() {
    onLeave?.();
    hide();
    navigate(SCREENS.REMOVE_PROBES, { deviceId });
  }

  return (
    <PortalDrawer
      title={t('title')}
      headerVariant="header3"
      size="medium"
      overflowSize="large"
      buttons={[
        { text: t('button1'), onPress: deregister },
        { text: t('button2'), variant: 'text', color: 'textPrimary', onPress: hide },
      ]}
    >
      <View style={styles.content}>
        <DeprecatedIllustration name="regErrorThermo" size={deviceInfo.isSmallMobile ? 'small' : 'large'} />
        <Typography variant="title3" textAlign="center">
          {t('description', { limit: registeredProbeLimit })}
        </Typography>
      </View>
    </PortalDrawer>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ content: { gap: spacing.m, marginBottom: spacing.m } }));
