import type { ImageSource } from 'expo-image';
import { memo } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';
import { getMaxWordScale } from './titleScale';

interface ListItemOverlineProps {
  title?: string;
  /** Small text above the title. */
  overline?: string;
  icon?: IconName;
  imageSource?: ImageSource | string | number;
  onPress?: () => void;
}

const PICTURE_SIZE = 100;

/** A row with a large picture. */
export const ListItemOverline = memo(function ListItemOverline({
  title,
  overline,
  icon,
  imageSource,
  onPress,
}: ListItemOverlineProps) {
  const styles = useStyles();
  const { spacing, typography } = useTheme();
  const room = useWindowDimensions().width - PICTURE_SIZE - 3 * spacing.sm;
  const growth = getMaxWordScale(title ?? '', typography.title2.medium.fontSize, room);
  return (
    <PressableBox onPress={onPress} style={styles.root}>
      {icon && (
        <View style={styles.icon}>
          <Icon name={icon} size={40} />
        </View>
      )}
      {imageSource ? (
        <StyledImage source={imageSource} width={PICTURE_SIZE} height={PICTURE_SIZE} resizeMode="contain" />
      ) : null}
      <View style={styles.texts}>
        {overline ? (
          <Typography variant="subheadline" color="textSecondary">
            {overline}
          </Typography>
        ) : null}
        <Typography
          variant="title2"
          mode="medium"
          color="textPrimary"
          maxFontSizeMultiplier={Math.min(growth, MAX_TEXT_SCALE)}
        >
          {title}
        </Typography>
      </View>
    </PressableBox>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  root: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, minHeight: spacing.massive },
  icon: { width: PICTURE_SIZE, height: PICTURE_SIZE, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1 },
}));
