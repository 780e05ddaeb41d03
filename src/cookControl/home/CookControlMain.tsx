/*
 * Builds a page of appliance cards that the user can sort, together with its title bar, notices
 * and banner. The order comes from the store as a list of IDs; dropping a card writes the new
 * order back, and the page follows from there. One reference to the scroll view serves tab
 * presses, scrolling to a requested appliance and dragging. Handlers read the store at the moment
 * they run instead of subscribing to it, so they see the latest state without causing renders.
 */
import { useFocusEffect, useScrollToTop } from '@react-navigation/native';
import { memo, useCallback, useEffect, useRef, useState } from 'react';
import { ScrollView, type ScrollViewInstance, View } from 'react-native';
import { shallowEqual } from 'react-redux';
import { checkHasThermometer } from '@/base/catalogue/appliances';
import { ApplianceCardContainer } from '@/cookControl/appliances/ApplianceCardContainer';
import { EmptyAppliance } from '@/cookControl/appliances/EmptyAppliance';
import { usePromotionalBanner } from '@/cookControl/banners/usePromotionalBanner';
import { CardErrorBoundary } from '@/cookControl/CardErrorBoundary';
import { type ReopenParams, useReopenSettingsDrawer } from '@/devices/settings/useReopenSettingsDrawer';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick, logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { impactLight, impactMedium } from '@/platform/haptics';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { btStateSelector } from '@/state/bluetooth/selectors';
import { showActiveApplianceCardsFirstSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import { SortableList } from '@/ui/shared/sortable/SortableList';
import { ActiveFirstCheckbox } from './ActiveFirstCheckbox';
import { createHasCook, isActiveBelowIdle, shownDeviceIdsSelector } from './applianceOrder';
import { ConnectionNotice } from './ConnectionNotice';
import { useScrollToAppliance } from './useScrollToAppliance';

interface Params extends ReopenParams {
  showCrossPromoteBanner?: boolean;
  scrollToDeviceId?: string;
}

/** How long the "active first" checkbox is shown after the order was changed. */
const CHECKBOX_MS = 3000;

/** The Cook Control page: a card for each appliance, in the user's order. */
export const CookControlMain = memo(function CookControlMain({ route }: { route: { params?: Params } }) {
  // The page can be opened without params. The cross-promotion is then allowed, and no appliance
  // is scrolled to.
  const { showCrossPromoteBanner = true, scrollToDeviceId } = route.params ?? {};
  const styles = useStyles();
  const { spacing } = useTheme();
  // Compares the IDs one by one, so a new array with the same IDs in the same order doesn't render
  // the page again.
  const ids = useAppSelector(shownDeviceIdsSelector, shallowEqual);
  const hasAppliances = ids.length > 0;
  const list = useRef<ScrollViewInstance>(null);
  useScrollToTop(list);
  // Holds the view of each mounted card by ID. `renderCard` below fills it.
  const cards = useScrollToAppliance(list, scrollToDeviceId);
  useReopenSettingsDrawer(route.params ?? {});
  useProbeScan();
  const { requestCriticalAlertPermission } = useSliceActions('App');
  useEffect(() => {
    requestCriticalAlertPermission();
  }, [requestCriticalAlertPermission]);

  const { isCheckboxShown, reorder } = useReorder();
  // Called here once, although the banner can be placed in two positions. Its state, such as
  // having been dismissed, therefore survives a switch to enlarged texts.
  const banner = usePromotionalBanner({ showCrossPromoteBanner });
  // The fixed banner covers the end of the list, so its measured height is added to the list's
  // bottom padding: a banner 80 high adds 80, and the last card can be scrolled clear of it. With
  // enlarged texts the measured container is empty and adds nothing.
  const [bannerHeight, setBannerHeight] = useState(0);
  // Whether the notice and the banner scroll with the cards. If they were fixed, enlarged texts in them would leave too
  // little room for the cards.
  const isLarge = useHasLargeTexts();

  // Stays the same function as long as `cards` does, so a render caused by the banner's height,
  // for example, doesn't pass a new one to the list.
  const renderCard = useCallback(
    (id: string) => (
      <View
        id={`appliance-card-${id}`}
        ref={(view) => {
          // React calls this with null when a card is removed. Its entry must go then, or the map
          // would keep a view that is no longer on the page.
          if (view) cards.set(id, view);
          else cards.delete(id);
        }}
      >
        <CardErrorBoundary>
          <ApplianceCardContainer deviceId={id} />
        </CardErrorBoundary>
      </View>
    ),
    [cards],
  );
  return (
    <ViewWrapper
      navBar={<TitleBar hasAddButton={hasAppliances} />}
      hasPaddingForChildren={false}
      isScrollable={false}
    >
      <View style={styles.notice}>{!isLarge && <ConnectionNotice />}</View>
      <ScrollView
        ref={list}
        refreshControl={<RefreshControlLoader {...useRefresh()} />}
        contentContainerStyle={[styles.list, { paddingBottom: spacing.sm + bannerHeight }]}
      >
        {isLarge && <ConnectionNotice />}
        <SortableList
          ids={ids}
          renderItem={renderCard}
          gap={spacing.s}
          scrollView={list}
          onLift={impactMedium}
          onReorder={reorder}
        />
        {!hasAppliances && <EmptyAppliance />}
        {isLarge && <View style={styles.lastRow}>{banner}</View>}
      </ScrollView>
      <View onLayout={({ nativeEvent }) => setBannerHeight(nativeEvent.layout.height)} style={styles.banner}>
        {!isLarge && banner}
      </View>
      {isCheckboxShown && <ActiveFirstCheckbox />}
    </ViewWrapper>
  );
});

/**
 * Without appliances the add button is left out, because the empty page has its own button for
 * setting one up.
 */
function TitleBar({ hasAddButton }: { hasAddButton: boolean }) {
  const { t } = useTranslation('screens', { keyPrefix: 'cookControl' });
  const styles = useStyles();
  const { connect } = useSliceActions('Device');
  function add() {
    connect();
    impactLight();
  }
  return (
    <NavBar
      title={t('appliances')}
      hasBorderBottom={false}
      rightComponent={
        hasAddButton ? (
          <PressableOpacity
            aria-label={t('addApplianceCardTitle')}
            onPress={add}
            hitSlop={2}
            style={styles.add}
          >
            <Icon name="add" size={24} color="surfaceAccent" />
          </PressableOpacity>
        ) : undefined
      }
    />
  );
}

/** Scans for the probes of the user's hubs each time the page comes into view. */
function useProbeScan() {
  const { scanProbes } = useSliceActions('Bluetooth');
  useFocusEffect(
    useCallback(() => {
      // Read here instead of with a selector. If the callback depended on the devices, the focus
      // effect would run again with each of their changes, not just when the page comes into view.
      const state = getStore().getState();
      // Doesn't start a second scan while one is marked as running.
      if (checkHasThermometer(uniqueDevicesSelector(state)) && !btStateSelector(state).isScanProbe)
        scanProbes();
    }, [scanProbes]),
  );
}

function useReorder() {
  const { setApplianceCardOrder, setShowActiveApplianceCardsFirst } = useSliceActions('Device');
  const [isCheckboxShown, setCheckboxShown] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Stops the timer when the page is removed, so it doesn't set state afterwards.
  useEffect(() => () => clearTimeout(timer.current), []);

  function reorder(ids: string[]) {
    setApplianceCardOrder(ids);
    const state = getStore().getState();
    // Turn off "active first" if the user has moved an appliance with a cook below one without.
    if (showActiveApplianceCardsFirstSelector(state) && isActiveBelowIdle(ids, createHasCook(state))) {
      // Otherwise the list would go on putting cooks first, and the moved card would jump back
      // from where the user dropped it.
      setShowActiveApplianceCardsFirst(false);
    }
    setCheckboxShown(true);
    // Each change restarts the time. After a second move at 2 seconds, the checkbox stays until
    // second 5.
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setCheckboxShown(false), CHECKBOX_MS);
    logEvent('device.appliance_order.changed', { appliance_count: ids.length });
  }
  return { isCheckboxShown, reorder };
}

/** Returns the props for pull-to-refresh. The spinner turns until the app knows which appliances are online. */
function useRefresh() {
  const { connectClient, checkAllDevicesStatus, connectIotConnection } = useSliceActions('Wifi');
  const isChecking = useAppSelector(({ Wifi }) => !!Wifi.checkAllDevicesStatusState?.loading);
  // Tells the user's pull from status checks that start elsewhere, which must not show the
  // spinner.
  const [isPulled, setPulled] = useState(false);
  // Forgets the pull in the first render that finds no check running, so a later check in the
  // background doesn't bring the spinner back. For the spinner to appear, the check must already
  // be marked as loading when the pull is rendered.
  if (isPulled && !isChecking) setPulled(false);

  function onRefresh() {
    setPulled(true);
    impactLight();
    // Read before the actions below, which may change it, so that the log has the status that the
    // user pulled in.
    const client_status = clientStatusSelector(getStore().getState());
    // A lost connection is set up again first. In any other status, including while connecting,
    // the appliances are checked right away.
    if (client_status === ClientStatus.DISCONNECTED) connectClient();
    else {
      checkAllDevicesStatus();
      connectIotConnection();
    }
    logClick(SCREENS.COOK_CONTROL_MAIN, {
      component_name: ComponentNames.pull_to_refresh_appliances,
      feature_code: 'cook_control',
      extra_attributes: { client_status },
    });
  }
  return { refreshing: isPulled && isChecking, onRefresh };
}

/**
 * The button's `hitSlop` of 2 on each side extends its touch area to 44.
 */
const ADD_SIZE = 40;

/**
 * `flexGrow` lets the content fill the page even if there are few cards or none. The banner is
 * positioned over the list, which is why the list needs the additional padding.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  list: { flexGrow: 1, paddingHorizontal: spacing.sm },
  notice: { paddingHorizontal: spacing.sm },
  lastRow: { marginTop: spacing.m },
  banner: { position: 'absolute', right: spacing.sm, bottom: spacing.s, left: spacing.sm },
  add: {
    width: ADD_SIZE,
    height: ADD_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: ADD_SIZE / 2,
    backgroundColor: colors.surfacePrimaryCard,
  },
}));
