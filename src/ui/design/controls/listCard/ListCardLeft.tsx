import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import {
  ListCardIconComponent,
  type ListCardIconProps,
} from '@/ui/design/controls/listCard/ListCardIconComponent';
import { BoxCaption, type PressableBoxProps } from '@/ui/design/controls/PressableBox';
import { Tag, type TagProps } from '@/ui/design/controls/Tag';
import { useLines } from '@/ui/design/controls/useLines';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

export interface ListCardLeftProps extends ListCardIconProps {
  title?: string;
  subtitle?: string;
  titleVariant?: AnyTypographyVariant;
  titleColor?: ColorName;
  subtitleColor?: ColorName;
  /** Stands beside the title. */
  titleTag?: TagProps;
  /** Stands under the texts. */
  bodyTag?: TagProps;
  /** Takes the place of the title and its tag. */
  customTitleComponent?: ReactNode;
  /** Takes the place of the icon. */
  leftIconComponent?: ReactNode;
  /** What the frame around it has. */
  box?: Pick<PressableBoxProps, 'onPress' | 'hasControls'>;
}

/** The icon and the texts of a list card. */
export const ListCardLeft = memo(function ListCardLeft({
  title,
  subtitle,
  titleVariant = 'title2',
  titleColor = 'textPrimary',
  subtitleColor = 'textSecondary',
  titleTag,
  bodyTag,
  customTitleComponent,
  leftIconComponent,
  box = {},
  ...icon
}: ListCardLeftProps) {
  const styles = useStyles();
  const lines = useLines();
  return (
    <View style={styles.left}>
      {leftIconComponent ?? <ListCardIconComponent {...icon} />}
      <View style={styles.texts}>
        <BoxCaption box={box} style={styles.caption}>
          {customTitleComponent ?? (
            <View style={styles.title}>
              <Typography
                variant={titleVariant}
                mode="regular"
                color={titleColor}
                numberOfLines={lines(1)}
                style={styles.titleText}
              >
                {title}
              </Typography>
              {titleTag && <Tag {...titleTag} size="small" />}
            </View>
          )}
          {subtitle ? (
            <Typography variant="footnote" color={subtitleColor}>
              {subtitle}
            </Typography>
          ) : null}
        </BoxCaption>
        {bodyTag && <Tag {...bodyTag} size="small" />}
      </View>
    </View>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  left: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  texts: { flex: 1, alignItems: 'flex-start', gap: spacing.s },
  // Else browsers let a long title run out of the card.
  caption: { maxWidth: '100%' },
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  titleText: { flexShrink: 1 },
}));
