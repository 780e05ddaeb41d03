import { memo, useEffect, useEffectEvent, useState } from 'react';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { Avatar } from './Avatar';
import type { AvatarSize } from './avatarStyles';
import { type DefaultPicture, getProfilePictureSource } from './profilePictureSource';
import { EditWrapper, getEditIconSize, MainWrapper, StyledImage } from './userAvatarParts';

export interface UserAvatarProps {
  uri?: string;
  /** Initials of the user, which are shown if there is no picture. */
  initials?: string;
  size?: AvatarSize;
  isEditable?: boolean;
  /** Only called if `isEditable` is true. */
  onPress?: () => void;
  /** Whether to request a random default picture if there is none. */
  shouldGetRandomIfNotDefined?: boolean;
  onReceiveRandomProfilePicture?: (picture: { type: 'default'; id: string; uri: string }) => void;
}

export const UserAvatar = memo(function UserAvatar({
  uri,
  initials,
  size = 'large',
  isEditable = false,
  onPress,
  shouldGetRandomIfNotDefined = false,
  onReceiveRandomProfilePicture,
}: UserAvatarProps) {
  const [picture, setPicture] = useState(uri);
  const [lastUri, setLastUri] = useState(uri);
  if (uri !== lastUri) {
    setLastUri(uri);
    setPicture(uri);
  }

  const applyPicture = useEffectEvent(({ id, path }: DefaultPicture) => {
    setPicture(path);
    onReceiveRandomProfilePicture?.({ type: 'default', id, uri: path });
  });
  const needsRandomPicture = shouldGetRandomIfNotDefined && !picture;
  useEffect(() => {
    if (!needsRandomPicture) return;
    let isOutdated = false;
    // Ignore a failed request. The avatar then stays unchanged.
    const request = getProfilePictureSource().getRandom();
    request.then((found) => found?.id && !isOutdated && applyPicture(found)).catch(() => undefined);
    return () => {
      isOutdated = true;
    };
  }, [needsRandomPicture]);

  if (initials && !picture) return <Avatar text={initials} color="bgMain" size={size} />;
  return (
    <MainWrapper size={size} onPress={isEditable ? onPress : undefined}>
      {picture ? <StyledImage size={size} uri={picture} /> : null}
      {picture && isEditable ? (
        <EditWrapper size={size}>
          <DeprecatedIcon name="addCircle" size={getEditIconSize(size)} />
        </EditWrapper>
      ) : null}
    </MainWrapper>
  );
});
