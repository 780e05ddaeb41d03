import { View } from 'react-native';
import { Icon } from '@/ui/design/controls/Icon';
import { getSize } from '@/ui/design/legacy/avatar/avatarStyles';
import { UserAvatar, type UserAvatarProps } from '@/ui/design/legacy/avatar/UserAvatar';
import { makeStyles } from '@/ui/design/theme/makeStyles';

const SIZE = 'xLarge';

/** The profile picture, or a camera icon if there is none. A press opens the choice of another picture. */
export function EditableAvatar(props: Omit<UserAvatarProps, 'size' | 'isEditable'>) {
  const styles = useStyles();
  return (
    <View style={styles.circle}>
      {!props.uri && (
        <View style={styles.sign}>
          <Icon name="snapCamera" size={32} color="lowEmphasis" />
        </View>
      )}
      <UserAvatar {...props} size={SIZE} isEditable={true} />
    </View>
  );
}

const useStyles = makeStyles(({ colors }) => ({
  circle: {
    alignSelf: 'center',
    borderRadius: getSize(SIZE) / 2,
    backgroundColor: colors.surfacePrimaryCard,
  },
  sign: {
    position: 'absolute',
    width: '100%',
    height: '100%',
    alignItems: 'center',
    justifyContent: 'center',
  },
}));
