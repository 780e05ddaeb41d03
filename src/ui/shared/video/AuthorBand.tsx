import { memo } from 'react';
import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { darkThemeColors } from '@/ui/design/tokens/colors';
import { ThemeTypes } from '@/ui/design/tokens/names';
import { type AvatarProfile, ProfileAvatar } from '@/ui/shared/people/ProfileAvatar';

/** Name and picture of the author, on top of a video. A shadow keeps the name readable. */
export const AuthorBand = memo(function AuthorBand({ profile }: { profile: AvatarProfile }) {
  return (
    <View style={useStyles().band}>
      <ProfileAvatar profile={profile} themeOverride={ThemeTypes.DARK} />
    </View>
  );
});

const { dropShadow } = darkThemeColors;

const useStyles = makeStyles(({ spacing }) => ({
  band: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    minHeight: 90,
    padding: spacing.sm,
    backgroundImage: `linear-gradient(to bottom, ${dropShadow}CC, ${dropShadow}00)`,
    pointerEvents: 'box-none',
  },
}));
