import type { ImageSource } from 'expo-image';
import { memo } from 'react';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { Avatar } from '@/ui/design/legacy/avatar/Avatar';
import { getSize } from '@/ui/design/legacy/avatar/avatarStyles';
import { getProfilePictureSource } from '@/ui/design/legacy/avatar/profilePictureSource';
import { textShadow } from '@/ui/design/theme/commonStyles';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ThemeType } from '@/ui/design/tokens/names';
import { getHitSlop } from '@/ui/design/tokens/touch';

export interface AvatarProfile {
  user_id?: string | null;
  username?: string | null;
  /** Web address of the profile's picture. */
  display_picture?: string | null;
  /** The profile's picture as an image source. Takes precedence over `display_picture`. */
  pictureSource?: ImageSource | null;
}

interface ProfileAvatarProps {
  profile: AvatarProfile;
  textVariant?: AnyTypographyVariant;
  /** By default, a press opens the profile's page. */
  onPress?: (profile: AvatarProfile) => void;
  showUsername?: boolean;
  /** Theme for the name's colour. Needed if the name is on top of a picture. */
  themeOverride?: ThemeType;
}

const SIZE = 'xSmall';

function getPicture({ pictureSource, display_picture }: AvatarProfile): ImageSource | undefined {
  // Ignore a source with an empty address, which profiles without a picture have.
  if (pictureSource && pictureSource.uri !== '') return pictureSource;
  return display_picture ? { uri: getProfilePictureSource().resize(display_picture) } : undefined;
}

/** The author of a recipe. A press opens the profile's page. */
export const ProfileAvatar = memo(function ProfileAvatar({
  profile,
  textVariant = 'caption',
  onPress,
  showUsername = true,
  themeOverride,
}: ProfileAvatarProps) {
  const styles = useStyles({ themeOverride });
  const { user_id: userId, username } = profile;
  const openPage = userId ? () => navigate(SCREENS.PROFILE_PAGE, { userId }) : undefined;
  const picture = getPicture(profile);
  return (
    <PressableBox
      testID="profile-avatar-pressable"
      aria-label={username ?? undefined}
      onPress={onPress ? () => onPress(profile) : openPage}
      hitSlop={getHitSlop(getSize(SIZE))}
      style={styles.row}
    >
      {picture && <Avatar variant="contained" size={SIZE} image={picture} />}
      {showUsername && (
        <Typography variant={textVariant} color="text" themeOverride={themeOverride} style={styles.name}>
          {username}
        </Typography>
      )}
    </PressableBox>
  );
});

const useStyles = makeStyles(
  ({ colorsOverride, spacing }, { themeOverride }: Pick<ProfileAvatarProps, 'themeOverride'>) => ({
    row: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: spacing.xs },
    name: {
      flexShrink: 1,
      ...textShadow(colorsOverride('dropShadow', themeOverride)),
    },
  }),
);
