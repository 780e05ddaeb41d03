/*
 * Shows one row with the avatars and a description of the people who share an oven's cook. The
 * sharing hooks supply the wording, and a press hands the same list of users to a drawer.
 */
import { memo } from 'react';
import { View } from 'react-native';
import type { SharedCookUser } from '@/devices/sharing/cookParticipants';
import { useDeviceSharing } from '@/devices/sharing/useDeviceSharing';
import { useSharedUserDescription } from '@/devices/sharing/useSharedUserDescription';
import { ListItem } from '@/ui/design/controls/ListItem';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { MultipleUserAvatar } from '@/ui/shared/people/MultipleUserAvatar';

interface Props {
  deviceId: string;
  /**
   * Needed only by the drawer; the row itself doesn't use it.
   */
  sessionId: string;
  /**
   * For the avatars, a user without an id gets an empty one. The drawer receives the list
   * unchanged.
   */
  cookingUsers: readonly SharedCookUser[];
  /**
   * Affects only the wording of the title, not the avatars or the drawer.
   */
  joinedUser?: SharedCookUser;
}

/** The users who take part in an oven's cook. Pressing the row lists their names. */
export const SharedUsersCooking = memo(function SharedUsersCooking({
  deviceId,
  sessionId,
  cookingUsers,
  joinedUser,
}: Props) {
  const styles = useStyles();
  // Whether the current user created the share. The description depends on it, so this hook has to
  // run first.
  const { createdByMe } = useDeviceSharing({ deviceId });
  const title = useSharedUserDescription({ cookingUsers, createdByMe, joinedUser });
  return (
    <View style={styles.frame}>
      <ListItem
        title={title}
        titleSize="small"
        numberOfLines={2}
        leftComponent={
          <MultipleUserAvatar
            userProfiles={cookingUsers.map((user) => ({ ...user, userId: user.userId ?? '' }))}
            size="xSmall"
          />
        }
        hasArrow={true}
        arrowColor="textPrimary"
        hasBorder={false}
        onPress={() => modalPortal.show('SharedUserDrawer', { sessionId, deviceId, cookingUsers })}
        style={styles.row}
      />
    </View>
  );
});

const useStyles = makeStyles(() => ({
  frame: { zIndex: 1 },
  row: { minHeight: 56 },
}));
