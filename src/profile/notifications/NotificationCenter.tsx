import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { SectionList, View } from 'react-native';
import Animated, { LinearTransition, SlideOutLeft } from 'react-native-reanimated';
import { useTranslation } from '@/i18n/useTranslation';
import { isRouteCurrent } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import type { AppLinkData } from '@/platform/push/types';
import { useAppSelector, useSlice } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { shownNotificationsSelector } from '@/state/notification/selectors';
import { PageError } from '@/ui/design/controls/PageError';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { NextPageLoader } from '@/ui/shared/lists/NextPageLoader';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { SectionListLoader } from '@/ui/shared/lists/SectionListLoader';
import { useEndReached } from '@/ui/shared/lists/useEndReached';
import { useKeyedSections } from '@/ui/shared/lists/useKeyedSections';
import { OnlineArea, useNetworkAware } from '@/ui/shared/network/useNetworkAware';
import { useFinished } from '@/ui/shared/useFinished';
import { NotificationRow } from './NotificationRow';
import { openNotificationPage } from './openNotificationPage';

interface Props {
  route?: { params?: { disableBackButton?: boolean } };
}

/** Distance from the list's end at which the next page is loaded, as a multiple of the list's visible height. */
const NEAR_END = 0.5;

function NotificationCenterScreen({ route }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'notification' });
  const styles = useStyles();
  const { sliceState, sliceActions } = useSlice('Notification');
  const { loadingNotification, loadingMore, hasMoreFailed } = sliceState;
  const sections = useKeyedSections(useAppSelector(shownNotificationsSelector));
  const { isStarting, failure } = useLoading();
  const loadMore = () => void sliceActions.getNotifications(false);
  const end = useEndReached(sections, loadMore, NEAR_END);

  const presses = useRef(0);
  function open(link: AppLinkData) {
    presses.current += 1;
    const press = presses.current;
    openNotificationPage(
      link,
      () => presses.current === press && isRouteCurrent({ name: SCREENS.NOTIFICATION }),
    );
  }

  return (
    <View style={styles.screen}>
      <NavBar
        title="Notifications"
        leftComponent={route?.params?.disableBackButton ? undefined : 'backButton'}
        hasBorderBottom={false}
      />
      <OnlineArea>
        {isStarting ? (
          <SectionListLoader />
        ) : (
          <SectionList
            sections={sections}
            keyExtractor={({ notification_id }, index) => notification_id || String(index)}
            stickySectionHeadersEnabled={false}
            renderSectionHeader={({ section }) => (
              <Typography role="heading" aria-level={2} variant="subhead1" color="text" style={styles.title}>
                {section.title}
              </Typography>
            )}
            renderItem={({ item }) => (
              <Animated.View layout={moving} exiting={SlideOutLeft}>
                <NotificationRow item={item} onOpen={open} onDelete={sliceActions.deleteNotification} />
              </Animated.View>
            )}
            refreshControl={
              <RefreshControlLoader
                refreshing={loadingNotification && !failure}
                onRefresh={() => void sliceActions.getNotifications(true)}
              />
            }
            ListEmptyComponent={
              failure ? <LoadFailure {...failure} /> : <PageError illustration="missing5" text={t('empty')} />
            }
            ListFooterComponent={
              <View style={styles.end}>
                <NextPageLoader isLoading={loadingMore} hasFailed={hasMoreFailed} load={loadMore} />
              </View>
            }
            {...end}
          />
        )}
      </OnlineArea>
    </View>
  );
}

/** Screen with the account's notifications, newest first. */
// biome-ignore lint/correctness/useHookAtTopLevel: it creates a component and isn't a hook
export const NotificationCenter = useNetworkAware(NotificationCenterScreen);

const moving = LinearTransition.duration(300);

const useStyles = makeStyles(({ colors, dimensions, spacing }) => ({
  screen: { flex: 1, backgroundColor: colors.bgMain },
  title: { paddingTop: spacing.m, paddingHorizontal: spacing.sm },
  end: { minHeight: dimensions.scaledHeight(32) },
}));

/**
 * Loads the list when the user opens the screen and when there are new notifications. Loaded notifications are then
 * marked as read. Returns whether the first load is still running, and the failure if there is one.
 */
function useLoading() {
  const { sliceState, sliceActions } = useSlice('Notification');
  const { hasNew, loadingNotification, hasFailed } = sliceState;
  const isOnline = useAppSelector(isInternetReachableSelector) === true;
  const isFocused = useIsFocused();
  const [isStarting, setStarting] = useState(true);
  /**
   * Whether the list is visible and the phone is online. The list reloads each time this becomes true, because the tab
   * stays mounted and not every phone gets a message about new notifications.
   */
  const isWatched = isFocused && isOnline;
  const wasWatched = useRef(false);

  const load = useEffectEvent(() => {
    if (isWatched && (hasNew || !wasWatched.current)) sliceActions.getNotifications(true);
    wasWatched.current = isWatched;
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the tab stays mounted, and new notifications may arrive while it is open
  useEffect(() => load(), [isWatched, hasNew]);

  useFinished(loadingNotification, () => {
    setStarting(false);
    if (!hasFailed) sliceActions.updateNotification();
  });
  const failure = useRetryOnFailure({
    isLoading: loadingNotification,
    hasFailed,
    load: () => sliceActions.getNotifications(true),
  });
  return { isStarting, failure };
}
