import { memo } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getCardScreenSize } from '@/ui/design/tokens/cardScreen';
import type { ColorName } from '@/ui/design/tokens/colors';
import { SpokenStatus } from '../SpokenStatus';

interface NoNetworkProps {
  /** Set it if the parent fills the whole screen, including the area of the status bar. */
  isOverScreen?: boolean;
  /** Leaves more space at the top, for a higher navigation bar. */
  hasExtraHeight?: boolean;
  backgroundColor?: ColorName;
}

export const NO_NETWORK_PICTURE = 'missing1';

/** Notice that covers a screen while the phone is offline. Leaves the navigation bar visible. */
export const NoNetwork = memo(function NoNetwork({
  isOverScreen = false,
  hasExtraHeight = false,
  backgroundColor = 'bgMain',
}: NoNetworkProps) {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const styles = useStyles({ isOverScreen, hasExtraHeight, backgroundColor });
  const text = t('offline');
  return (
    <SpokenStatus text={text} style={styles.cover}>
      <DeprecatedIllustration name={NO_NETWORK_PICTURE} />
      <View style={styles.textArea}>
        <Typography variant="caption" color="text" textAlign="center">
          {text}
        </Typography>
      </View>
    </SpokenStatus>
  );
});

const useStyles = makeStyles(
  (theme, { isOverScreen, hasExtraHeight, backgroundColor }: Required<NoNetworkProps>) => ({
    cover: {
      position: 'absolute',
      top: (isOverScreen ? theme.safeAreaInsets.top : 0) + (hasExtraHeight ? 64 : 48),
      width: '100%',
      height: '100%',
      alignItems: 'center',
      justifyContent: 'flex-start',
      backgroundColor: theme.colors[backgroundColor],
    },
    textArea: { width: getCardScreenSize(theme).w(241), alignItems: 'center' },
  }),
);
