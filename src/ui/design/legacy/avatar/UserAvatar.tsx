import { memo, useEffect, useEffectEvent, useState } from 'react';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { Avatar } from './Avatar';
import type { AvatarSize } from './avatarStyles';
import { type DefaultPicture, getProfilePictures } from './profilePictures';
import { EditWrapper, getEditIconSize, MainWrapper, StyledImage } from './userAvatarParts';

export interface UserAvatarProps {
  /** The address of the profile's picture. */
  uri?: string;
  /** Shown where there is no picture. */
  initials?: string;
  size?: AvatarSize;
  isEditable?: boolean;
  /** Called while the avatar is editable. */
  onPress?: () => void;
  /** Gets one of the default pictures while there is none. */
  shouldGetRandomIfNotDefined?: boolean;
  onReceiveRandomProfilePicture?: (picture: { type: 'default'; id: string; uri: string }) => void;
}

/** The round picture of a person. */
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

  const take = useEffectEvent(({ id, path }: DefaultPicture) => {
    setPicture(path);
    onReceiveRandomProfilePicture?.({ type: 'default', id, uri: path });
  });
  const isWanted = shouldGetRandomIfNotDefined && !picture;
  useEffect(() => {
    if (!isWanted) return;
    let isLate = false;
    // Without an answer the avatar stays as it is.
    const answer = getProfilePictures().getRandom();
    answer.then((found) => found?.id && !isLate && take(found)).catch(() => undefined);
    return () => {
      isLate = true;
    };
  }, [isWanted]);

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
