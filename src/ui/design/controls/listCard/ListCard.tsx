import { memo, type ReactNode } from 'react';
import { ListCardBase, type ListCardBaseProps } from '@/ui/design/controls/listCard/ListCardBase';
import type { ListCardIconProps } from '@/ui/design/controls/listCard/ListCardIconComponent';
import { ListCardLeft, type ListCardLeftProps } from '@/ui/design/controls/listCard/ListCardLeft';
import { ListCardRight, type ListCardRightProps } from '@/ui/design/controls/listCard/ListCardRight';
import type { ColorName } from '@/ui/design/tokens/colors';

const modes = {
  default: { borderColor: 'borderPrimary', titleColor: 'textPrimary' },
  error: { borderColor: 'borderPrimary', titleColor: 'textDestructiveSecondary' },
  primary: { borderColor: 'borderAccent', titleColor: 'textAccent' },
} as const satisfies Record<string, { borderColor: ColorName; titleColor: ColorName }>;

/** Values that callers can use for the card's properties. */
export const ListCardPresets = { Arrow: { name: 'forward', color: 'borderNeutral' } } as const;

interface ListCardProps
  extends Omit<ListCardBaseProps, 'children' | 'hasControls'>,
    Omit<ListCardLeftProps, 'box'>,
    ListCardIconProps,
    ListCardRightProps {
  mode?: keyof typeof modes;
  /** Replaces everything on the right side. */
  rightComponent?: ReactNode;
}

/** A row in a list of choices, shown as a card. */
export const ListCard = memo(function ListCard({
  mode = 'default',
  rightComponent,
  onPress,
  containerStyle,
  pressableType,
  borderColor = modes[mode].borderColor,
  paddingVertical,
  titleVariant,
  titleColor = modes[mode].titleColor,
  rightIcon,
  rightIconSecondary,
  onRightIconPress,
  rightIconLabel,
  ...left
}: ListCardProps) {
  const { title, subtitle } = left;
  const hasControls = Boolean(rightComponent || (rightIcon && onRightIconPress));
  return (
    <ListCardBase
      onPress={onPress}
      hasControls={hasControls}
      containerStyle={containerStyle}
      pressableType={pressableType}
      borderColor={borderColor}
      paddingVertical={paddingVertical ?? (subtitle ? 's' : 'm')}
    >
      <ListCardLeft
        {...left}
        box={{ onPress, hasControls }}
        titleVariant={titleVariant ?? (subtitle || rightComponent ? 'body' : 'title2')}
        titleColor={titleColor}
      />
      {rightComponent ?? (
        <ListCardRight
          rightIcon={rightIcon}
          rightIconSecondary={rightIconSecondary}
          onRightIconPress={onRightIconPress}
          rightIconLabel={rightIconLabel ?? title}
        />
      )}
    </ListCardBase>
  );
});
