/*
 * Shows who has joined a cook as a row of avatars with a describing text, and lists the same
 * people by name in a drawer. The session id goes to the sharing hook, whose getter yields the
 * users. These users feed the description, the avatar group and the drawer's list, so the three
 * agree. Whether the drawer is open is local state, which changes only when the row is pressed or
 * the drawer reports that it has closed.
 */
import { memo, useState } from 'react';
import { View } from 'react-native';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useSharedUserDescription } from '@/devices/sharing/useSharedUserDescription';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import type { AvatarSize } from '@/ui/design/legacy/avatar/avatarStyles';
import { UserAvatar } from '@/ui/design/legacy/avatar/UserAvatar';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { MultipleUserAvatar } from '@/ui/shared/people/MultipleUserAvatar';

interface Props {
  sessionId: string | undefined;
  /**
   * Applies to the avatar group in the row only; the avatars in the drawer stay at `xSmall`.
   */
  size?: AvatarSize;
}

/** The users who take part in a cook. Pressing the row lists their names. */
export const SharedUsersCooking = memo(function SharedUsersCooking({ sessionId, size = 'xSmall' }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'sharedUserCooking' });
  const styles = useSharedUserCookingStyles();
  const lines = useLineLimit();
  const [isOpen, setOpen] = useState(false);
  const { getJoinedCookUsers, createdByMe } = useDeviceSharing({ sessionId });
  const cookingUsers = getJoinedCookUsers({ sessionId });
  // Serves as both the visible text and the row's accessibility label, so the label stays whole
  // even where the visible text is cut in the middle.
  const description = useSharedUserDescription({ cookingUsers, createdByMe });
  // Must stay below the hooks: React needs the same hooks in the same order on each render, and
  // the list can go from empty to filled while the component is mounted.
  if (cookingUsers.length === 0) return null;
  return (
    <View style={styles.frame}>
      <PressableOpacity accessibilityLabel={description} onPress={() => setOpen(true)} style={styles.row}>
        <MultipleUserAvatar
          userProfiles={cookingUsers.map((user) => ({ ...user, userId: user.userId ?? '' }))}
          size={size}
        />
        <Typography
          variant="overline"
          color="text"
          numberOfLines={lines(3)}
          ellipsizeMode="middle"
          style={styles.text}
        >
          {description}
        </Typography>
      </PressableOpacity>
      <DeprecatedDrawer
        size="small"
        overflowSize="large"
        title={t('title')}
        isOpen={isOpen}
        onClosed={() => setOpen(false)}
      >
        <View style={styles.people}>
          {cookingUsers.map(({ userId, name = '', picture, initials }) => (
            <DeprecatedListItem
              key={userId}
              description={name}
              meta={<UserAvatar uri={picture} initials={initials} size="xSmall" />}
            />
          ))}
        </View>
      </DeprecatedDrawer>
    </View>
  );
});

const useSharedUserCookingStyles = makeStyles(({ colors, deviceInfo, spacing }) => {
  // Shared by the row's frame and the list in the drawer, so that both keep the same side padding
  // on small and on larger devices.
  const inset = deviceInfo.isSmallMobile ? spacing.m : spacing.sm;
  return {
    frame: { paddingHorizontal: inset, paddingBottom: spacing.s },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      // Leave room for the last avatar, which extends beyond the group.
      gap: spacing.sm,
      padding: spacing.s,
      borderRadius: 16,
      backgroundColor: colors.bgContent,
      ...border(0.5, 'solid', colors.borderPrimary),
    },
    text: { flex: 1 },
    people: { paddingHorizontal: inset },
  };
});
