/*
 * Shows the row of buttons below a photo that is being cropped: cancel, rotate left, start over,
 * rotate right and choose. The bar keeps no state of its own. It passes presses on to the
 * callbacks of its parent, which owns the rotation and the placement.
 */
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

interface CropBarProps {
  onCancel: () => void;
  /** Rotates the photo clockwise by this many quarter turns. */
  onRotate: (quarters: number) => void;
  onReset: () => void;
  onChoose: () => void;
}

/**
 * The two rotation buttons share `onRotate`: left passes -1 and right passes 1, so that the parent
 * can add the number to its current turns.
 */
export function CropBar({ onCancel, onRotate, onReset, onChoose }: CropBarProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'cropImage' });
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  return (
    <View style={styles.bar}>
      <CropButton text={t('cancel')} color="textDestructiveTertiary" onPress={onCancel} />
      <CropIcon name="rotateLeft" label={getAccessibleName('rotateLeft')} onPress={() => onRotate(-1)} />
      <CropIcon name="startOver" label={getAccessibleName('startOver')} onPress={onReset} />
      <CropIcon name="rotateRight" label={getAccessibleName('rotateRight')} onPress={() => onRotate(1)} />
      <CropButton text={t('choose')} color="textAccent" onPress={onChoose} />
    </View>
  );
}

interface CropButtonProps {
  text: string;
  color: ColorName;
  onPress: () => void;
}

/**
 * The text grows with the user's font size, but to 1.5 times at most, because five controls share
 * one row.
 */
const CropButton = ({ text, color, onPress }: CropButtonProps) => (
  <PressableOpacity onPress={onPress} hitSlop={HIT_SLOP}>
    <Typography variant="body" color={color} maxFontSizeMultiplier={1.5}>
      {text}
    </Typography>
  </PressableOpacity>
);

interface CropIconProps {
  name: IconName;
  label: string;
  onPress: () => void;
}

/**
 * An icon has no text, so the label is what a screen reader announces.
 */
const CropIcon = ({ name, label, onPress }: CropIconProps) => (
  <PressableOpacity accessibilityLabel={label} onPress={onPress} hitSlop={HIT_SLOP}>
    <Icon name={name} size={24} color="textPrimary" />
  </PressableOpacity>
);

/**
 * The bar lies over the bottom of the screen. The safe area is added to its bottom padding: with
 * an inset of 34 points, the buttons sit 34 points higher, but the background still reaches the
 * edge.
 */
const useStyles = makeStyles(({ colors, spacing, safeAreaInsets }) => ({
  bar: {
    position: 'absolute',
    bottom: 0,
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: spacing.m,
    paddingBottom: spacing.m + safeAreaInsets.bottom,
    backgroundColor: colors.surfacePrimaryCard,
  },
}));
