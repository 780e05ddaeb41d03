import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { StyledImage as Picture } from '@/ui/design/controls/StyledImage';
import { useDeprecatedTheme } from '@/ui/design/legacy/useDeprecatedTheme';
import { type AvatarSize, getSize } from './avatarStyles';

interface PartProps {
  size: AvatarSize;
}

const circle = (side: number) => ({ width: side, height: side, borderRadius: side / 2 });

export const getEditIconSize = (size?: string): number => (size === 'xLarge' ? 28 : 24);

export function MainWrapper(props: PartProps & { onPress?: () => void; children: ReactNode }) {
  const getAccessibleName = useAccessibilityNames();
  const { size, onPress, children } = props;
  return (
    <PressableBox
      onPress={onPress}
      aria-label={onPress && getAccessibleName('changePicture')}
      style={circle(getSize(size))}
    >
      {children}
    </PressableBox>
  );
}

export const StyledImage = ({ size, uri }: PartProps & { uri: string }) => (
  <Picture source={uri} style={circle(getSize(size))} />
);

/** Background of the edit icon, which shows that the picture can be changed. */
export function EditWrapper({ size, children }: PartProps & { children: ReactNode }) {
  const { colors } = useDeprecatedTheme();
  return (
    <View
      testID="avatarEditIconWrapper"
      style={{
        ...circle(getEditIconSize(size)),
        position: 'absolute',
        right: 0,
        bottom: 0,
        backgroundColor: colors.bgMain,
      }}
    >
      {children}
    </View>
  );
}
