/*
 * Draws a checklist entry: a status circle, texts, an optional control at the right and an
 * optional picture below. Whether the entry is checked, highlighted or loading comes from the
 * parent; the card itself keeps only whether its picture is open. A change of the highlight sets
 * that state, and the toggle lets the user flip it in between. The circle and the texts take their
 * default colours from the parent's flags.
 */
import type { ImageSource } from 'expo-image';
import { memo, type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { BoxCaption, PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Spinner } from '@/ui/design/controls/Spinner';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';

const CIRCLE_SIZE = 24;

interface ChecklistCardProps {
  title: string;
  titleColor?: ColorName;
  description?: string;
  isChecked?: boolean;
  /** Highlights the entry that the user has to do now. */
  isHighlighted?: boolean;
  hasBorder?: boolean;
  loading?: boolean;
  disabled?: boolean;
  image?: ImageSource;
  /** Whether the picture can be opened and closed. It opens automatically when the entry is due. */
  isCollapsible?: boolean;
  /** A separate control on the right. */
  actionElement?: ReactNode;
  onPress?: () => void;
}

/** An entry of a checklist. The parent keeps its state. */
export const ChecklistCard = memo(function ChecklistCard({
  title,
  titleColor,
  description,
  isChecked = false,
  isHighlighted = false,
  hasBorder = false,
  loading = false,
  disabled = false,
  image,
  isCollapsible = false,
  actionElement,
  onPress,
}: ChecklistCardProps) {
  const styles = useStyles({ hasBorder, isHighlighted });
  const [isOpen, setOpen] = useState(false);
  const [wasHighlighted, setWasHighlighted] = useState(isHighlighted);
  // Compares with the previous render, so the picture opens when the highlight arrives and closes
  // when it goes, while the user's own toggling in between is kept. Setting state during rendering
  // makes React render again at once, before the children. The remembered value must be updated
  // here too, or this would repeat without end.
  if (isHighlighted !== wasHighlighted) {
    setWasHighlighted(isHighlighted);
    setOpen(isHighlighted);
  }

  // Both `PressableBox` and `BoxCaption` get this object, so that they agree on the handler and
  // the disabled state.
  const box = { onPress, disabled, hasControls: true };
  // `titleColor` replaces this for the title only; the description keeps it.
  const textColor = isHighlighted ? 'text' : 'lowEmphasis';
  // Without an image this is undefined, and nothing is rendered below the texts. The toggle needs
  // an image, `isCollapsible` and no `actionElement`. If an action takes its place, only a change
  // of the highlight opens or closes a collapsible picture.
  const picture = image && <StyledImage source={image} resizeMode="contain" style={styles.picture} />;
  return (
    <PressableBox {...box} style={styles.card}>
      <View style={styles.top}>
        <BoxCaption
          box={box}
          role="checkbox"
          aria-checked={isChecked}
          aria-busy={loading}
          aria-current={isHighlighted ? 'step' : undefined}
          style={styles.caption}
        >
          <CheckCircle {...{ isChecked, isHighlighted, loading, disabled }} />
          <View style={styles.texts}>
            <Typography variant="subhead1" color={titleColor ?? textColor}>
              {title}
            </Typography>
            {description ? (
              <Typography variant="body2" color={textColor}>
                {description}
              </Typography>
            ) : null}
          </View>
        </BoxCaption>
        {actionElement}
        {isCollapsible && !actionElement && image ? (
          <CollapseToggle title={title} isOpen={isOpen} onPress={() => setOpen(!isOpen)} />
        ) : null}
      </View>
      {picture && isCollapsible ? <CollapsibleView isOpen={isOpen}>{picture}</CollapsibleView> : picture}
    </PressableBox>
  );
});

type CheckCircleProps = Required<
  Pick<ChecklistCardProps, 'isChecked' | 'isHighlighted' | 'loading' | 'disabled'>
>;

/**
 * The order matters: disabled wins over checked, and checked over highlighted. An entry that is
 * both disabled and checked gets its circle and tick in `lowEmphasis`, not in `primary`.
 */
function getCircleColor({ isChecked, isHighlighted, disabled }: CheckCircleProps): ColorName {
  if (disabled) return 'lowEmphasis';
  if (isChecked) return 'primary';
  return isHighlighted ? 'text' : 'lowEmphasis';
}

function CheckCircle(props: CheckCircleProps) {
  const { colors } = useTheme();
  // The circle's style depends on neither flag, so fixed values are enough.
  const styles = useStyles({ hasBorder: false, isHighlighted: false });
  // The border, the spinner and the tick share this colour. The spinner replaces the tick, so a
  // checked entry shows no tick while it is loading.
  const color = getCircleColor(props);
  return (
    <View style={[styles.circle, { borderColor: colors[color] }]}>
      {props.loading ? <Spinner size={CIRCLE_SIZE / 2} color={colors[color]} /> : null}
      {props.isChecked && !props.loading ? <DeprecatedIcon name="check" size={16} color={color} /> : null}
    </View>
  );
}

interface CollapseToggleProps {
  title: string;
  isOpen: boolean;
  onPress: () => void;
}

function CollapseToggle({ title, isOpen, onPress }: CollapseToggleProps) {
  const getAccessibleName = useAccessibilityNames();
  // The title is part of the name, because an arrow alone would not tell which entry it belongs
  // to.
  return (
    <PressableOpacity
      aria-label={`${getAccessibleName('details')}: ${title}`}
      aria-expanded={isOpen}
      hitSlop={HIT_SLOP}
      onPress={onPress}
    >
      <DeprecatedIcon name={isOpen ? 'up' : 'down'} size={24} color="text" />
    </PressableOpacity>
  );
}

interface StyleProps {
  hasBorder: boolean;
  isHighlighted: boolean;
}

const useStyles = makeStyles(({ colors, spacing }, { hasBorder, isHighlighted }: StyleProps) => ({
  card: {
    width: '100%',
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    // Give the other entries a transparent border, so that a card keeps its size when it is highlighted.
    ...(hasBorder && border(1, 'solid', isHighlighted ? colors.borderPrimary : 'transparent')),
  },
  top: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  caption: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  circle: {
    width: CIRCLE_SIZE,
    height: CIRCLE_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: CIRCLE_SIZE / 2,
    borderWidth: 1,
  },
  texts: { flex: 1, gap: spacing.xs },
  picture: { width: 240, maxWidth: '100%', height: 120, marginTop: spacing.sm, alignSelf: 'center' },
}));
