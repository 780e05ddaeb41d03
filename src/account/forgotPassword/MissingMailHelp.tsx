/*
 * Forms the body of the info drawer that `ForgotPassword` opens, with one section about the spam
 * folder and one with a link to support. The title and the close button come from the caller,
 * which reads them under the same translation prefix, so both places depend on those keys.
 */
import { View } from 'react-native';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { useContactUs } from '@/ui/shared/contact/useContactUs';

/** Help for users who haven't received the mail with the link for a new password. */
export function MissingMailHelp() {
  const { t } = useTranslation('portal', { keyPrefix: 'resetPasswordTroubleshootingDrawer' });
  // Used directly as the link's press handler, without checking the opening hours here as
  // `TroubleshootEmailDrawer` does.
  const { handleContactSupport } = useContactUs();
  const styles = useStyles();
  return (
    <View style={styles.body}>
      <View>
        <Typography variant="headline">{t('checkSpam')}</Typography>
        <Typography variant="headline" color="textSecondary">
          {t('checkSpamDetail')}
        </Typography>
      </View>
      <View>
        <Typography variant="headline">{t('stillNeedHelp')}</Typography>
        <Typography variant="headline" color="textSecondary">
          <Trans
            t={t}
            i18nKey="contactSupportDetail"
            components={[<Typography key="support" color="textAccent" onPress={handleContactSupport} />]}
          />
        </Typography>
      </View>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ body: { gap: spacing.m } }));
