import { type FunctionComponent, memo } from 'react';
import { View } from 'react-native';
import { useAppSelector } from '@/state/access/hooks';
import { notificationHasNewSelector } from '@/state/notification/selectors';
import { Icon, type IconName } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';

interface TabIconProps {
  focused: boolean;
  color: ColorName;
  size: number;
}
export type TabIcon = FunctionComponent<TabIconProps>;

interface IconNames {
  activeIcon: IconName;
  inactiveIcon: IconName;
}

export function TabBarIcon({
  focused,
  color,
  size,
  activeIcon,
  inactiveIcon,
  hasBadge,
}: TabIconProps & IconNames & { hasBadge?: boolean }) {
  const styles = useStyles();
  return (
    <View>
      <Icon name={focused ? activeIcon : inactiveIcon} color={color} size={size} />
      {hasBadge && <View style={styles.badge} />}
    </View>
  );
}

export function createTabBarIcon(names: IconNames): TabIcon {
  return (props) => <TabBarIcon {...props} {...names} />;
}

export const TabBarNotificationIcon: TabIcon = memo(function TabBarNotificationIcon(props: TabIconProps) {
  const hasBadge = useAppSelector(notificationHasNewSelector);
  return (
    <TabBarIcon
      {...props}
      activeIcon="notificationsActive"
      inactiveIcon="notifications"
      hasBadge={hasBadge}
    />
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  badge: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: spacing.s,
    height: spacing.s,
    borderRadius: spacing.s,
    backgroundColor: colors.danger,
  },
}));
