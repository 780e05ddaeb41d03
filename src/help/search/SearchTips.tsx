/*
 * Shows two translated tips, each with a link inside its sentence that opens the troubleshooting
 * or the FAQ topics.
 */
import { View } from 'react-native';
import { navigateToFaq, navigateToTroubleshooting } from '@/help/home/topics';
import { Trans } from '@/i18n/Trans';
import { useTranslation } from '@/i18n/useTranslation';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Header } from '@/ui/shared/screen/Header';

/** Suggests other sources of help before the first search. */
export function SearchTips() {
  const { t } = useTranslation('components', { keyPrefix: 'searchTips' });
  const styles = useStyles();
  // The link has no text of its own: the translation marks the words that it wraps, so that each
  // language can place it where the sentence needs it. The element has a key because React expects
  // one for elements in an array.
  const link = (onPress: () => void) => [<Typography key="link" color="textAccent" onPress={onPress} />];
  return (
    <View>
      <Header title={t('title')} type="secondary" backColor="bgMain" />
      <View style={styles.tips}>
        <Typography variant="body2" color="text">
          <Trans t={t} i18nKey="tip1" components={link(navigateToTroubleshooting)} />
        </Typography>
        <Typography variant="body2" color="text">
          <Trans t={t} i18nKey="tip2" components={link(navigateToFaq)} />
        </Typography>
      </View>
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ tips: { gap: spacing.sm, paddingHorizontal: spacing.sm } }));
