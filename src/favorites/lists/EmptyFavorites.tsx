import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { PageError } from '@/ui/design/controls/PageError';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { deviceInfo } from '@/ui/design/tokens/startupScreen';
import { Header } from '@/ui/shared/screen/Header';

interface Props {
  /** Says how something comes here. */
  message: string;
  hasFailed: boolean;
}

/** That a list is empty is no news when it couldn't be loaded. */
export function EmptyFavorites({ message, hasFailed }: Props) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const styles = useStyles();
  if (hasFailed) return <PageError text={t('somethingWentWrong')} />;
  return (
    <View style={styles.empty}>
      <Header type="tertiary" backColor="bgMain" title={message} />
      <DeprecatedIllustration name="missing6" size="large" />
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  empty: { paddingTop: deviceInfo.isSmallMobile ? spacing.s : spacing.m },
}));
