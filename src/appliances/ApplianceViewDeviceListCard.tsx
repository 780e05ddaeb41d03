/*
 * Draws the pressable row that both lists of appliances use: a picture, a column of texts and an
 * optional status. It keeps no state, so the callers decide on the title, the description, the
 * status and what a press does. The picture and the model name are derived from the model number,
 * and the text size setting decides where the status goes.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { getDeviceImage } from '@/base/catalogue/appliancePictures';
import { useModelName } from '@/devices/useModelName';
import { AnimatedImage } from '@/ui/design/controls/AnimatedImage';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

interface Props {
  title: string | undefined;
  /**
   * Callers pass an empty string if they don't know the model.
   */
  modelNumber: string;
  modelVariant?: string;
  description?: string;
  /** State of a pending share, shown on the right. */
  status?: string;
  onPress?: () => void;
}

const PICTURE_SIZE = 80;

/**
 * `memo` skips a render only if each prop is identical to the previous one. That includes
 * `onPress`, so a handler created anew renders the card again.
 */
export const ApplianceViewDeviceListCard = memo(function ApplianceViewDeviceListCard({
  title,
  modelNumber,
  modelVariant,
  description,
  status,
  onPress,
}: Props) {
  const styles = useStyles();
  const lines = useLineLimit();
  const family = useModelName(modelNumber);
  // With large texts, there is no space on the right. The status then moves below the other texts.
  const isEnlarged = useHasLargeTexts();
  // `null` instead of an empty text element, so that a card without a status doesn't get an
  // additional gap.
  const statusText = status ? (
    <Typography variant="footnote" mode="medium" color="textAccent">
      {status}
    </Typography>
  ) : null;
  // The column of texts has `flex: 1` and takes the width that the picture and the status leave.
  // This keeps the status at the right edge, whatever the length of the title.
  return (
    <PressableBox onPress={onPress} style={styles.card}>
      <AnimatedImage
        source={getDeviceImage({ model_number: modelNumber, model_variant: modelVariant })}
        resizeMode="contain"
        hasBrightness={true}
        style={styles.picture}
      />
      <View style={styles.texts}>
        <Typography variant="headline" color="textPrimary" numberOfLines={lines(1)}>
          {title}
        </Typography>
        {family ? (
          <Typography variant="footnote" color="textSecondary">
            {family}
          </Typography>
        ) : null}
        {description ? (
          <Typography variant="footnote" color="textSecondary" numberOfLines={lines(1)}>
            {description}
          </Typography>
        ) : null}
        {isEnlarged ? statusText : null}
      </View>
      {isEnlarged ? null : statusText}
    </PressableBox>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 64,
    padding: spacing.s,
    paddingRight: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfacePrimaryCard,
  },
  picture: { width: PICTURE_SIZE, height: PICTURE_SIZE },
  texts: { flex: 1, gap: spacing.xs },
}));
