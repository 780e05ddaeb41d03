import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { useMaxTitleScale } from '@/ui/design/controls/useMaxTitleScale';
import { Avatar, type AvatarProps, isIconName } from '@/ui/design/legacy/avatar/Avatar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { useThemeType } from '@/ui/design/theme/themeType';
import type { ColorName } from '@/ui/design/tokens/colors';

export interface DeprecatedDrawerHeaderProps {
  /** `header1` begins with the title, `header2` with an avatar. `header3` has only a large title. */
  headerVariant?: 'header1' | 'header2' | 'header3';
  title?: string;
  subtitle?: ReactNode;
  headerTextColor?: ColorName;
  /** By default the same as `headerTextColor`. */
  subTitleTextColor?: ColorName;
  avatarIcon?: AvatarProps['icon'];
  avatarImage?: AvatarProps['image'];
  avatarText?: string;
  avatarBackgroundColor?: ColorName;
  iconNoTint?: boolean;
  noBrightness?: boolean;
  /** Replaces the avatar. */
  CustomAvatar?: ReactNode;
}

/** The title, texts and avatar at the top of the older drawers and of some screens. */
export const DeprecatedDrawerHeader = memo(function DeprecatedDrawerHeader(
  props: DeprecatedDrawerHeaderProps,
) {
  const { headerVariant = 'header1', title = '', subtitle = '', headerTextColor = 'text' } = props;
  const styles = useDrawerHeaderStyles();
  const growth = useMaxTitleScale(title, 'title1');
  const subtitleColor = props.subTitleTextColor ?? headerTextColor;
  const role = title ? 'heading' : undefined;
  const heading = { role, color: headerTextColor, textAlign: 'center' } as const;

  if (headerVariant === 'header2') {
    return (
      <View style={styles.root}>
        {props.CustomAvatar ?? <HeaderAvatar {...props} />}
        <Typography variant="overline" color={subtitleColor} textAlign="center">
          {subtitle}
        </Typography>
        <Typography {...heading} variant="subhead1">
          {title}
        </Typography>
      </View>
    );
  }
  if (headerVariant !== 'header1') {
    return (
      <View style={styles.root}>
        <Typography {...heading} variant="h2" maxFontSizeMultiplier={growth}>
          {title}
        </Typography>
      </View>
    );
  }
  return (
    <View style={styles.root}>
      <Typography {...heading} variant="h6">
        {title}
      </Typography>
      {subtitle ? (
        <Typography variant="subhead1" color={subtitleColor} textAlign="center">
          {subtitle}
        </Typography>
      ) : null}
    </View>
  );
});

function HeaderAvatar(props: DeprecatedDrawerHeaderProps) {
  const { avatarIcon, avatarImage, avatarText, avatarBackgroundColor, iconNoTint, noBrightness } = props;
  const { isLight } = useThemeType();
  const color = avatarText && !avatarIcon ? 'text' : undefined;
  // In the light theme, the default background of the avatar is as dark as its icon and text. They then need another
  // colour.
  const isDarkOnDark = isLight && !avatarBackgroundColor;
  // Only tint named icons, because photos must keep their colours.
  const hasColor = !avatarIcon || isIconName(avatarIcon);
  return (
    <View>
      <Avatar
        backgroundColor={avatarBackgroundColor ?? (isLight ? 'neutral' : 'bgMain')}
        image={avatarImage}
        icon={avatarIcon}
        text={avatarText}
        iconNoTint={iconNoTint}
        color={isDarkOnDark && hasColor ? 'bgMain' : color}
        shadow={false}
        brightness={!noBrightness}
      />
    </View>
  );
}

export const useDrawerHeaderStyles = makeStyles(({ spacing }) => ({
  root: {
    alignItems: 'center',
    gap: spacing.s,
    paddingTop: spacing.s,
    paddingBottom: spacing.m,
    paddingHorizontal: spacing.sm,
  },
}));
