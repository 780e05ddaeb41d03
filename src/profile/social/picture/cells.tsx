/*
 * Draws the round cells of a picture grid: a button that holds an icon or a text, and a radio
 * option that holds a picture. Both get their frame from the shared `useStyles`, passing the name
 * of a border color or undefined. Neither component keeps state, so the parent decides through the
 * props which option is selected and what a press does.
 */
import { View } from 'react-native';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

export const CELL_SIZE = 100;
/**
 * Fills the inside of the border exactly: 100 less 2 on both sides is 96. Adjust it together with
 * `CELL_SIZE` and `borderWidth`.
 */
const PICTURE_SIZE = 96;
/** Limits the text size, so that the text stays inside its circle. */
const MAX_GROWTH = 1.3;

interface ActionButtonProps {
  icon?: IconName;
  text?: string;
  textVariant?: AnyTypographyVariant;
  hasBorder?: boolean;
  onPress: () => void;
}

/** Round button in the grid of pictures. */
export function ActionButton({
  icon,
  text,
  textVariant = 'caption',
  hasBorder = false,
  onPress,
}: ActionButtonProps) {
  const styles = useStyles({ border: hasBorder ? 'lowEmphasis' : undefined });
  return (
    <PressableOpacity onPress={onPress} style={styles.cell}>
      {icon && <Icon name={icon} size={32} color="lowEmphasis" />}
      {text && (
        <Typography variant={textVariant} color="lowEmphasis" maxFontSizeMultiplier={MAX_GROWTH}>
          {text}
        </Typography>
      )}
    </PressableOpacity>
  );
}

interface ImageSelectProps {
  /** Address of the picture. */
  image?: string;
  /** Accessible name of the picture. */
  label: string;
  isSelected?: boolean;
  onPress: () => void;
}

/**
 * Without an image, the cell keeps its size, role and label, so it can still be pressed and
 * announced.
 */
export function ImageSelect({ image, label, isSelected = false, onPress }: ImageSelectProps) {
  const styles = useStyles({ border: isSelected ? 'primary' : undefined });
  return (
    <PressableOpacity
      role="radio"
      aria-checked={isSelected}
      accessibilityLabel={label}
      onPress={onPress}
      style={styles.cell}
    >
      {image && <StyledImage source={image} style={[styles.picture, isSelected && styles.selectedPicture]} />}
      {isSelected && (
        <View style={styles.check}>
          <Icon name="check" color="primary" size={32} />
        </View>
      )}
    </PressableOpacity>
  );
}

/**
 * The border is 2 wide even when it is transparent, so selecting a cell doesn't move its content.
 * The check mark is outside the layout flow, which lets it lie centered over the dimmed picture.
 */
const useStyles = makeStyles(({ colors }, { border }: { border?: ColorName }) => ({
  cell: {
    width: CELL_SIZE,
    height: CELL_SIZE,
    borderRadius: CELL_SIZE / 2,
    borderWidth: 2,
    borderColor: border ? colors[border] : 'transparent',
    alignItems: 'center',
    justifyContent: 'center',
  },
  picture: { width: PICTURE_SIZE, height: PICTURE_SIZE, borderRadius: PICTURE_SIZE / 2 },
  selectedPicture: { opacity: 0.4 },
  check: { position: 'absolute' },
}));
