/*
 * Draws one shared user as a list row; useShareUserRow works out the texts, the avatar and the
 * press action.
 */
import { UserAvatar } from '@/ui/design/legacy/avatar/UserAvatar';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { type ShareUserListProps, useShareUserRow } from '../useShareUserRow';

/** A user with whom a hub or a cooker is shared. */
export function ShareUserList(props: ShareUserListProps) {
  // The label for screen readers joins the address and the description. Without a description,
  // filter(Boolean) prevents a trailing comma.
  const { email, avatar, isPending, description, onPress } = useShareUserRow(props);
  return (
    <DeprecatedListItem
      aria-label={[email, description].filter(Boolean).join(', ')}
      hasPadding={true}
      meta={<UserAvatar size="xSmall" {...avatar} />}
      description={email}
      subDescription={description}
      subDescriptionColor={isPending ? 'primary' : 'lowEmphasis'}
      hasArrow={true}
      onPress={onPress}
    />
  );
}
