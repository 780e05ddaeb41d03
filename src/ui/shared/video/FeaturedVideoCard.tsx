import { type ComponentType, memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { BoxCaption, PressableBox } from '@/ui/design/controls/PressableBox';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { deprecatedTheme } from '@/ui/design/legacy/deprecatedTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { AvatarProfile } from '@/ui/shared/people/ProfileAvatar';
import { AuthorBand } from './AuthorBand';
import { CoverVideo, type CoverVideoProps, useCoverSize } from './CoverVideo';
import { TeaserVideoIcons, type TeaserVideoIconsProps } from './TeaserVideoIcons';

interface FeaturedVideoCardProps extends Partial<CoverVideoProps>, TeaserVideoIconsProps {
  title?: string;
  subtitle?: string;
  onPress?: () => void;
  /** Called by the button for more actions. Not available on a teaser. */
  onMorePress?: () => void;
  /** Content below the title. Not available on a teaser. */
  footer?: ReactNode;
  /** Darkens the video or the picture. */
  overlay?: boolean;
  /** The author, shown on top of the video or the picture. */
  profile?: AvatarProfile;
  CoverVideoComponent?: ComponentType<CoverVideoProps>;
}

/** A card as wide as the screen, with a video or a picture above its texts. */
export const FeaturedVideoCard = memo(function FeaturedVideoCard({
  coverVideo,
  coverImage,
  title = '',
  subtitle,
  onPress,
  onMorePress,
  footer = '',
  overlay = false,
  profile,
  muted,
  onMutePress,
  liked,
  likedAmount,
  onLikeUnlikeRecipe,
  onSharePress,
  CoverVideoComponent = CoverVideo,
  ...video
}: FeaturedVideoCardProps) {
  const styles = useStyles();
  const lines = useLineLimit();
  const size = useCoverSize();
  const own = useBoolean(true);
  const isMuted = muted ?? own.value;
  const isTeaser = video.variant === 'teaser';
  const box = { onPress, hasControls: Boolean(isTeaser || onMorePress || profile) };
  return (
    <PressableBox {...box}>
      <View>
        <View style={styles.cover}>
          {coverVideo ? (
            <CoverVideoComponent {...video} coverVideo={coverVideo} coverImage={coverImage} muted={isMuted} />
          ) : (
            coverImage && <StyledImage source={coverImage} {...size} />
          )}
          {overlay && <View style={styles.overlay} />}
        </View>
        {profile && <AuthorBand profile={profile} />}
        {isTeaser && (
          <View style={styles.icons}>
            <TeaserVideoIcons
              {...{ liked, likedAmount, onLikeUnlikeRecipe, onSharePress }}
              muted={isMuted}
              onMutePress={onMutePress ?? own.toggle}
              subject={title}
            />
          </View>
        )}
      </View>
      <View style={styles.texts}>
        <View style={styles.line}>
          <BoxCaption box={box} style={styles.caption}>
            <Typography variant="overline" color={isTeaser ? 'text' : 'lowEmphasis'}>
              {subtitle}
            </Typography>
            <Typography variant="h5" color="text" numberOfLines={lines(2)}>
              {title}
            </Typography>
          </BoxCaption>
          {onMorePress && !isTeaser && (
            <DeprecatedIconButton
              iconName="more"
              size={16}
              color="text"
              accessibilityLabel={['More', title].filter(Boolean).join(': ')}
              onPress={onMorePress}
            />
          )}
        </View>
        {footer && !isTeaser ? (
          <View style={styles.footer}>
            {typeof footer === 'string' ? (
              <Typography variant="caption" color="text">
                {footer}
              </Typography>
            ) : (
              footer
            )}
          </View>
        ) : null}
      </View>
    </PressableBox>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  cover: { pointerEvents: 'none' },
  overlay: { ...StyleSheet.absoluteFill, backgroundColor: `${deprecatedTheme.dark.colors.dropShadow}66` },
  icons: { position: 'absolute', right: spacing.sm, bottom: 0 },
  texts: { paddingHorizontal: spacing.sm, paddingTop: spacing.sm },
  line: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: spacing.s },
  caption: { flex: 1, gap: spacing.xs },
  footer: { marginTop: spacing.s },
}));
