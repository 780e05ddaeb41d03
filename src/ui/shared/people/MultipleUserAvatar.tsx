/*
 * Draws up to two overlapping avatars and, for longer lists, a round badge such as "+3" for five
 * users. The avatars and the badge are positioned absolutely, so they add nothing to the size of
 * their parent. The group therefore calculates its own width and height from the avatar size and
 * the number of users.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { type AvatarSize, getSize } from '@/ui/design/legacy/avatar/avatarStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { UserAvatarOverlay, type UserProfileSummary } from './UserAvatarOverlay';

interface MultipleUserAvatarProps {
  /**
   * The first two get an avatar, so the order matters. User IDs must be unique, as they serve as
   * React keys.
   */
  userProfiles: readonly UserProfileSummary[];
  size: AvatarSize;
}

/** Number of avatars that are shown. A badge contains the number of the other users. */
const SHOWN = 2;

/** Avatars of the people who share an appliance or a cook. */
export const MultipleUserAvatar = memo(function MultipleUserAvatar({
  userProfiles,
  size,
}: MultipleUserAvatarProps) {
  // Zero or negative for up to two users, which hides the badge.
  const others = userProfiles.length - SHOWN;
  const styles = useStyles({ size, count: Math.min(userProfiles.length, SHOWN + 1) });
  return (
    <View style={styles.group}>
      {userProfiles.slice(0, SHOWN).map((profile, index) => (
        <UserAvatarOverlay key={profile.userId} profile={profile} index={index} size={size} />
      ))}
      {others > 0 && (
        <View style={styles.badge}>
          <Typography variant="overline" color="bgMain" maxFontSizeMultiplier={1.3}>
            {`+${others}`}
          </Typography>
        </View>
      )}
    </View>
  );
});

const useStyles = makeStyles(({ colors, spacing }, { size, count }: { size: AvatarSize; count: number }) => {
  const side = getSize(size);
  // An overlap adds a quarter of an avatar's side to the width: two users need 1.25 sides, three
  // or more 1.75.
  const overlaps = count > SHOWN ? 3 : count - 1;
  return {
    group: {
      flexDirection: 'row',
      alignItems: 'center',
      width: side * (1 + 0.25 * overlaps),
      height: side,
      marginTop: spacing.xs,
    },
    badge: {
      position: 'absolute',
      left: side,
      zIndex: 2,
      width: side,
      height: side,
      borderRadius: side / 2,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: colors.text,
    },
  };
});
