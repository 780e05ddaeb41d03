/*
 * Draws a row with a picture, a column of texts with a button below them, and a close icon. The
 * component keeps no state: both presses go straight to the parent's callbacks, and the card stays
 * until the parent stops rendering it. The card itself can't be pressed, only the button and the
 * icon.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { Button } from '@/ui/design/controls/Button';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import type { StyledImageProps } from '@/ui/design/controls/StyledImage';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { ImageWithBrightness } from '@/ui/shared/ImageWithBrightness';
import { getCardFrame } from './cardFrame';

interface DetectedCardProps {
  title: string;
  /**
   * An empty string counts as absent, here and for `overline`: no text element is drawn for it.
   */
  subtitle?: string;
  /** Text above the title. */
  overline?: string;
  /**
   * Without it, `ImageWithBrightness` is still rendered with its width and height, and gets
   * undefined as its source.
   */
  image?: StyledImageProps['source'];
  highlightTitle?: boolean;
  buttonText: string;
  /** Called when the user presses the icon that closes the card. The parent must then hide the card. */
  onCloseIconPress: () => void;
  onButtonPress: () => void;
}

/**
 * Sets both the size of the icon and the input of `getHitSlop`, so that the touch area follows if
 * the icon changes.
 */
const CLOSE_SIZE = 16;

/** Card for a nearby appliance or probe that was found, with a button to continue with it. */
export const DetectedCard = memo(function DetectedCard({
  title,
  subtitle,
  overline,
  image,
  highlightTitle = false,
  buttonText,
  onCloseIconPress,
  onButtonPress,
}: DetectedCardProps) {
  const { massive } = useTheme().spacing;
  const styles = useStyles();
  const getAccessibleName = useAccessibilityNames();
  const lines = useLineLimit();
  return (
    <View style={styles.card}>
      <ImageWithBrightness source={image} width={massive} height={massive} resizeMode="contain" />
      <View style={styles.texts}>
        {overline ? <Typography variant="caption1">{overline}</Typography> : null}
        <Typography
          variant="title3"
          color={highlightTitle ? 'textAccent' : 'textPrimary'}
          numberOfLines={lines(2)}
        >
          {title}
        </Typography>
        {subtitle ? <Typography variant="caption1">{subtitle}</Typography> : null}
        <Button
          variant="secondary"
          size="mini"
          textTransform="none"
          onPress={onButtonPress}
          style={styles.button}
        >
          {buttonText}
        </Button>
      </View>
      <PressableOpacity
        accessibilityLabel={getAccessibleName('close')}
        hitSlop={getHitSlop(CLOSE_SIZE)}
        onPress={onCloseIconPress}
        style={styles.close}
      >
        <Icon name="closeX" size={CLOSE_SIZE} />
      </PressableOpacity>
    </View>
  );
});

/**
 * The texts fill the free width and so push the close icon to the right edge. `alignSelf` lifts
 * the icon to the top, while the row centres the rest. The button is 197 wide, but `maxWidth`
 * narrows it if the column has less room.
 */
const useStyles = makeStyles((theme) => ({
  card: {
    ...getCardFrame(theme, 'surfaceSecondaryCard'),
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
  },
  texts: { flex: 1 },
  button: { width: 197, maxWidth: '100%', marginTop: theme.spacing.s },
  close: { alignSelf: 'flex-start' },
}));
