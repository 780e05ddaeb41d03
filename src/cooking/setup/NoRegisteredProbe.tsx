import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { openProbeCompatibility } from './probeHelp';

/** Explains the benefits of probes to users who have none. */
export function NoRegisteredProbe() {
  const { t } = useTranslation('portal', { keyPrefix: 'probeModal' });
  const styles = useStyles();
  return (
    <View style={styles.root}>
      <PressableOpacity role="link" onPress={openProbeCompatibility} style={styles.box}>
        <StyledImage
          source={imageAssets.devices.floatingOpen['TV12-2C-HUB']}
          resizeMode="contain"
          style={styles.picture}
        />
        <View style={styles.strip}>
          <Typography variant="headline" color="textPrimary" textAlign="center">
            {t('tapToLearnMore')}
          </Typography>
        </View>
      </PressableOpacity>
      <Typography variant="footnote" color="textSecondary" textAlign="center">
        {t('alreadyHaveProbeText')}
      </Typography>
    </View>
  );
}

const useStyles = makeStyles(({ colors, dimensions, spacing }) => ({
  root: { gap: spacing.sm, marginVertical: spacing.ml },
  box: {
    width: '100%',
    height: dimensions.scaledWidth(240),
    borderWidth: 1,
    borderColor: colors.borderPrimary,
    borderRadius: spacing.radiiCornerRadius,
    overflow: 'hidden',
  },
  picture: { flex: 1 },
  strip: {
    minHeight: dimensions.scaledWidth(40),
    justifyContent: 'center',
    paddingHorizontal: spacing.sm,
    backgroundColor: colors.surfaceSecondaryCard,
  },
}));
