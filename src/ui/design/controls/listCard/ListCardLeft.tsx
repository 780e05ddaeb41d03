import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import {
  ListCardIconComponent,
  type ListCardIconProps,
} from '@/ui/design/controls/listCard/ListCardIconComponent';
import { BoxCaption, type PressableBoxProps } from '@/ui/design/controls/PressableBox';
import { Tag, type TagProps } from '@/ui/design/controls/Tag';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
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
  /** Shown beside the title. */
  titleTag?: TagProps;
  /** Shown below the texts. */
  bodyTag?: TagProps;
  /** Replaces the title and its tag. */
  customTitleComponent?: ReactNode;
  /** Replaces the icon. */
  leftIconComponent?: ReactNode;
  /** Properties of the card's frame, which decide how the texts can be pressed. */
  box?: Pick<PressableBoxProps, 'onPress' | 'hasControls'>;
}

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
  const lines = useLineLimit();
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
  // Limit the width, because long titles would overflow the card in browsers.
  caption: { maxWidth: '100%' },
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  titleText: { flexShrink: 1 },
}));
