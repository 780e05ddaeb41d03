/*
 * Places one avatar absolutely within its parent, shifted to the right by its index times a
 * distance that depends on the avatar size. The parent must set its own size, because this avatar
 * doesn't add to it.
 */
import { memo } from 'react';
import { View } from 'react-native';
import type { AvatarSize } from '@/ui/design/legacy/avatar/avatarStyles';
import { UserAvatar } from '@/ui/design/legacy/avatar/UserAvatar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { SpacingName } from '@/ui/design/tokens/spacing';

export interface UserProfileSummary {
  userId: string;
  /** Web address of the picture. */
  picture?: string | null;
  initials?: string;
}

interface UserAvatarOverlayProps {
  profile: UserProfileSummary;
  /** Position in the group, starting at 0. */
  index: number;
  size: AvatarSize;
}

/**
 * Distance between the left edges of neighbouring avatars. The `Record` type makes the compiler
 * demand an entry for each avatar size.
 */
const offsets: Record<AvatarSize, SpacingName> = {
  compact: 'sm',
  xxSmall: 'sm',
  xSmall: 'sm',
  small: 'm',
  medium: 'm',
  large: 'ml',
  xLarge: 'ml',
};

/** One avatar of a group. Overlaps the previous one. */
export const UserAvatarOverlay = memo(function UserAvatarOverlay({
  profile,
  index,
  size,
}: UserAvatarOverlayProps) {
  const styles = useStyles({ index, size });
  return (
    <View style={styles.place}>
      <UserAvatar uri={profile.picture || undefined} initials={profile.initials} size={size} />
    </View>
  );
});

/**
 * Index 0 sits at the left edge. The rising `zIndex` puts later avatars on top of earlier ones.
 */
export const useStyles = makeStyles(
  ({ spacing }, { index, size }: Pick<UserAvatarOverlayProps, 'index' | 'size'>) => ({
    place: { position: 'absolute', left: index * spacing[offsets[size]], zIndex: index },
  }),
);
