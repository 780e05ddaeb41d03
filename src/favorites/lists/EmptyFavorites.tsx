import { View } from 'react-native';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { deviceInfo } from '@/ui/design/tokens/startupScreen';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import type { RetryState } from '@/ui/shared/fetch/useRetryOnFailure';
import { Header } from '@/ui/shared/screen/Header';

interface Props {
  /** Text that explains how to add a favourite. */
  message: string;
  failure: RetryState | undefined;
}

/** Shown in place of an empty list. If the list couldn't be loaded, it shows the error instead of the message. */
export function EmptyFavorites({ message, failure }: Props) {
  const styles = useStyles();
  if (failure) return <LoadFailure {...failure} />;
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
