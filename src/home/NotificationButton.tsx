/*
 * Button in the home bar that opens the notifications, with an icon and a spoken label that tell
 * whether there is something new. It reads both of its conditions from the store and takes no
 * props, so memo keeps it from rendering again along with the bar.
 */
import { memo } from 'react';
import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppSelector } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { notificationHasNewSelector } from '@/state/notification/selectors';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';

/**
 * Names the navigators from the outside in: the notification screen is nested in Home, which is
 * nested in Main.
 */
const openNotifications = () =>
  navigate(SCREENS.MAIN, { screen: SCREENS.HOME, params: { screen: SCREENS.NOTIFICATION } });

export const NotificationButton = memo(function NotificationButton() {
  const hasNew = useAppSelector(notificationHasNewSelector);
  // Only disable the button if the phone is known to be offline.
  const isOffline = useAppSelector(isInternetReachableSelector) === false;
  return (
    <DeprecatedIconButton
      iconName={hasNew ? 'notificationOn' : 'notificationOff'}
      accessibilityLabel={hasNew ? 'Notifications, something new' : 'Notifications'}
      noTint={true}
      brightness={true}
      disabled={isOffline}
      onPress={openNotifications}
      style={isOffline && { opacity: 0.4 }}
    />
  );
});
