import { View } from 'react-native';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { deviceInfo } from '@/ui/design/tokens/startupScreen';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import type { Failure } from '@/ui/shared/fetch/useFailure';
import { Header } from '@/ui/shared/screen/Header';

interface Props {
  /** Says how something comes here. */
  message: string;
  failure: Failure | undefined;
}

/** That a list is empty is no news when it couldn't be loaded. */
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
