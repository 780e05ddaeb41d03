/*
 * Shows one share of an oven as a list row with avatar, email and status, all prepared by the
 * shared row hook.
 */
import { ListItem } from '@/ui/design/controls/ListItem';
import { UserAvatar } from '@/ui/design/legacy/avatar/UserAvatar';
import { type ShareUserListProps, useShareUserRow } from '../useShareUserRow';

/** A user with whom an oven is shared. */
export function ShareUserList(props: ShareUserListProps) {
  // The description is the share's state while it is pending and the user's permission afterwards,
  // hence the two colours.
  const { email, avatar, isPending, description, onPress } = useShareUserRow(props);
  return (
    <ListItem
      leftComponent={<UserAvatar size="xSmall" {...avatar} />}
      title={email}
      titleSize="small"
      numberOfLines={1}
      description={description}
      descriptionColor={isPending ? 'primary' : 'lowEmphasis'}
      hasArrow={true}
      hasBorder={false}
      hasPadding={false}
      onPress={onPress}
    />
  );
}
