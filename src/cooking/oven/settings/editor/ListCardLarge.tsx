/*
 * Lays out a card as a column: a row with icon, caption and right-hand control, then an optional
 * collapsible list. The caption shows a small overline above the large title. The open state
 * belongs to the parent, which passes `showDropdown` and usually switches it in
 * `onRightIconPress`. Without sub-items the list isn't rendered, so `showDropdown` has no effect.
 */
import { View } from 'react-native';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { ListItem, type ListItemProps } from '@/ui/design/controls/ListItem';
import { ListCardBase, type ListCardBaseProps } from '@/ui/design/controls/listCard/ListCardBase';
import { LIST_CARD_ICON_SIZE } from '@/ui/design/controls/listCard/ListCardIconComponent';
import { ListCardRight, type ListCardRightProps } from '@/ui/design/controls/listCard/ListCardRight';
import { BoxCaption } from '@/ui/design/controls/PressableBox';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';

/**
 * Props that the component doesn't destructure end up in `ListCardRight`. A new prop that isn't
 * meant for it has to be taken out by name.
 */
interface Props
  extends Pick<ListCardBaseProps, 'pressableType' | 'containerStyle' | 'onPress'>,
    Pick<ListCardRightProps, 'rightIcon' | 'rightIconLabel' | 'onRightIconPress'> {
  title: string;
  overline?: string;
  /**
   * Shown even without an overline text, as either of the two is enough for the small row above
   * the title.
   */
  overlineIcon?: IconProps;
  icon?: IconProps;
  /** Whether the list of sub-items is open. */
  showDropdown?: boolean;
  /**
   * The title is also the React key, so titles must differ within one card.
   */
  subitems?: readonly Pick<ListItemProps, 'title' | 'rightText' | 'onPress'>[];
}

/**
 * A default: the props of `overlineIcon` are spread after it, so a size given there wins. The
 * large icon works the same way.
 */
const OVERLINE_ICON_SIZE = 16;

/** Row for one setting with a large value. Related settings are in a list that opens below. */
export function ListCardLarge({
  title,
  overline,
  overlineIcon,
  icon,
  showDropdown = false,
  subitems = [],
  pressableType,
  containerStyle,
  onPress,
  ...right
}: Props) {
  const styles = useStyles();
  const lines = useLineLimit();
  // The card and its caption get the same object, so both have the same press handler.
  // `hasControls` is set because the row can contain controls of its own, such as the right icon
  // and the sub-items.
  const box = { onPress, hasControls: true };
  return (
    <ListCardBase
      {...box}
      paddingVertical="sm"
      pressableType={pressableType}
      containerStyle={[styles.card, containerStyle]}
    >
      <View style={styles.row}>
        {icon && <Icon size={LIST_CARD_ICON_SIZE} {...icon} />}
        <BoxCaption box={box} style={styles.texts}>
          {overline || overlineIcon ? (
            <View style={styles.overline}>
              {overlineIcon && <Icon size={OVERLINE_ICON_SIZE} {...overlineIcon} />}
              <Typography variant="footnote" color="textSecondary" style={styles.text}>
                {overline}
              </Typography>
            </View>
          ) : null}
          <Typography variant="largeNumber" color="textPrimary" numberOfLines={lines(1)}>
            {title}
          </Typography>
        </BoxCaption>
        <ListCardRight {...right} />
      </View>
      {subitems.length > 0 && (
        <CollapsibleView isOpen={showDropdown}>
          {subitems.map((item) => (
            <ListItem key={item.title} {...item} hasPadding={false} />
          ))}
        </CollapsibleView>
      )}
    </ListCardBase>
  );
}

/**
 * The card is a column so that the list opens below the row, and stretching gives both the full
 * width. `texts` takes the free space, which keeps the right-hand control at the edge.
 */
const useStyles = makeStyles(({ spacing }) => ({
  card: { flexDirection: 'column', alignItems: 'stretch', gap: 0 },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  texts: { flex: 1, gap: spacing.xs },
  overline: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  text: { flexShrink: 1 },
}));
