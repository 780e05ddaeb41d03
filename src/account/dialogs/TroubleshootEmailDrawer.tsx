/*
 * Shows three sections of advice, two of which contain a link: one to correct the email address,
 * one to contact support. Both links close the drawer first. The routes opened through `openAlone`
 * receive the parameters of the current route as `verification`, so that the verification screen
 * can be reopened with them later.
 */
import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { open } from '@/account/routing/useNavigateTo';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { getCurrentRoute } from '@/navigation/navigationService';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { useContactUs } from '@/ui/shared/contact/useContactUs';

/** Help for users who haven't received the verification mail. */
export const TroubleshootEmailDrawer = memo(function TroubleshootEmailDrawer() {
  const { t } = useTranslation('portal', { keyPrefix: 'troubleshootEmailDrawer' });
  const { isAvailableHours, handleContactSupport } = useContactUs();
  const hide = useDialogHide();
  const styles = useStyles();

  /**
   * Replaces all open screens with the screen `reset`. When the user leaves that screen, it reopens the verification
   * screen.
   */
  function openAlone(reset: ScreenName, params?: Record<string, unknown>) {
    hide();
    open({ reset, params });
  }
  // Read when a link is pressed, not when the drawer renders, so it reflects the route that is
  // current at that moment. It is undefined if there is no current route or the route has no
  // parameters.
  const getVerification = () => getCurrentRoute()?.params;
  const updateEmail = () =>
    openAlone(SCREENS.UPDATE_EMAIL, { origin: 'verify_email', verification: getVerification() });
  // During opening hours the contact page replaces all screens and carries the verification
  // parameters. Outside them the shared handler takes over, and the page opens above the current
  // screen. With `Main` open, the stack becomes `WriteUs` alone in the first case and `Main`,
  // `WriteUs` in the second.
  function contactSupport() {
    if (isAvailableHours) {
      openAlone(SCREENS.WRITE_US, { verification: getVerification() });
    } else {
      hide();
      handleContactSupport();
    }
  }

  // `Trans` takes its components as an array, hence the `key` on the single element.
  const link = (onPress: () => void) => [
    <Typography key="link" color="textAccent" onPress={onPress} style={styles.link} />,
  ];
  return (
    <DrawerComponent
      title={t('title')}
      buttons={[{ children: t('button'), variant: 'transparent', closeOnPress: true }]}
    >
      <View style={styles.sections}>
        <Section title={t('checkSpam')}>{t('checkSpamDescription')}</Section>
        <Section title={t('checkTypo')}>
          <Trans t={t} i18nKey="checkTypoDescription" components={link(updateEmail)} />
        </Section>
        <Section title={t('needHelp')}>
          <Trans t={t} i18nKey="needHelpDescription" components={link(contactSupport)} />
        </Section>
      </View>
    </DrawerComponent>
  );
});

/**
 * Takes nodes rather than a string, because two of the three sections pass a `Trans` element with
 * a link inside.
 */
function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View>
      <Typography variant="headline" color="textPrimary">
        {title}
      </Typography>
      <Typography variant="headline" color="textSecondary">
        {children}
      </Typography>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  sections: { gap: spacing.m, marginBottom: spacing.ml },
  link: { textDecorationLine: 'underline' },
}));
