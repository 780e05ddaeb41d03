/*
 * Renders a screen with two tabs that draw from different sources. The user's own appliances are
 * selected from the app's store and follow the reports of the devices, while shares come from a
 * GraphQL query and are filtered by owner and by whether they are still live. The screen component
 * owns the selected tab and the query's result and hands the result down as props. Both tabs use
 * the same component for an empty list, but the shared tab waits for a response before it claims
 * that there is nothing.
 */
import { type ReactNode, useMemo, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { sharedDeviceRoles } from '@/base/catalogue/access';
import { TORVEL_URL_CONSTANTS } from '@/base/websitePages';
import { GetSharedDevicesDocument } from '@/cloud/graphql/documents/sharing';
import { createQueryHook } from '@/cloud/graphql/hooks';
import { useNoNullQuery } from '@/cloud/graphql/useNoNull';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { isLiveShare } from '@/devices/sharing/shareRecord';
import { useTranslation } from '@/i18n/useTranslation';
import { SCREENS } from '@/navigation/screens';
import { logClick } from '@/platform/analytics';
import { openLink } from '@/platform/links/openLink';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { userIdSelector } from '@/state/auth/selectors';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import { DeprecatedIllustration } from '@/ui/design/legacy/DeprecatedIllustration';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import SegmentedControls from '@/ui/shared/segments/SegmentedControls';
import { MyApplianceList } from './MyApplianceList';
import { SharedApplianceListItem } from './SharedApplianceListItem';

const useTexts = () => useTranslation('screens', { keyPrefix: 'myAppliances' }).t;

/** Lists the user's own appliances, and on a second tab the appliances that other users share. */
export function ApplianceView({ route }: { route: { params?: { singleDevice?: boolean } } }) {
  const t = useTexts();
  const styles = useStyles();
  // Index into the segments' options below: 0 is the user's own appliances, 1 the shared ones.
  const [tab, setTab] = useState(0);
  // Called here and not in `SharedAppliances`, which is mounted only while its tab is selected.
  // This way the query starts with the screen, and its result stays when the user switches back
  // and forth.
  const borrowed = useSharedWithUser();
  const shop = {
    children: t('shopButton'),
    textTransform: 'none',
    onPress: () => void openLink(TORVEL_URL_CONSTANTS.TORVEL_SHOP),
  } as const;
  // Scrolling is off in the wrapper because each tab brings its own scroll view. A route without
  // params keeps the shop button, since a missing `singleDevice` counts as false.
  return (
    <ViewWrapper navBar={<Bar />} isScrollable={false} footer={route.params?.singleDevice ? [] : [shop]}>
      <View style={styles.tabs}>
        <SegmentedControls
          options={[t('myAppliancesTab'), t('sharedTab')]}
          selectedIndex={tab}
          selectedColor="textPrimary"
          selectedTextColor="textTertiary"
          onChange={setTab}
          accessibilityLabel={t('pageTitle')}
        />
      </View>
      {tab === 0 ? <OwnAppliances /> : <SharedAppliances {...borrowed} />}
    </ViewWrapper>
  );
}

function Bar() {
  const t = useTexts();
  const { t: tCookControl } = useTranslation('screens', { keyPrefix: 'cookControl' });
  const { connect } = useSliceActions('Device');
  function add() {
    connect();
    // The logged content is a fixed text, so it's the same in every app language, unlike the
    // translated label of the button.
    logClick(SCREENS.APPLIANCE_VIEW, {
      component_name: 'add_appliance_button',
      component_content: 'Connect New Appliance',
      feature_code: 'onboarding',
    });
  }
  return (
    <NavBar
      title={t('pageTitle')}
      leftComponent="backButton"
      rightComponent={{
        icon: 'add',
        color: 'surfaceAccent',
        accessibilityLabel: tCookControl('addApplianceCardTitle'),
        onPress: add,
      }}
    />
  );
}

/**
 * A record without a role counts as the user's own, so it's listed here, while a role such as
 * `VIEW` or `CONTROL` excludes it. The result is a new array on each call, so comparing by
 * reference would report a change every time. The selector therefore has to be used with
 * `haveSameRows`.
 */
const ownAppliancesSelector = (state: RootState) =>
  Object.values(uniqueDevicesSelector(state)).filter(({ role = '' }) => !sharedDeviceRoles.includes(role));

type Own = ReturnType<typeof ownAppliancesSelector>;

/**
 * Whether two versions of the list would render the same rows. Avoids a render for each of the several reports that
 * appliances send every second.
 */
const haveSameRows = (some: Own, others: Own) =>
  some.length === others.length &&
  some.every(({ device_id, device }, place) => {
    // The comparison is by position, so the same devices in another order count as a change.
    // `device` is compared by reference, and other fields of the record are ignored because
    // `MyApplianceList` reads just these two. If a row starts to use another field, compare it
    // here too, or the row keeps showing the old value.
    const other = others[place];
    return device_id === other?.device_id && device === other?.device;
  });

function OwnAppliances() {
  const t = useTexts();
  const styles = useStyles();
  const own = useAppSelector(ownAppliancesSelector, haveSameRows);
  return (
    <ScrollView contentContainerStyle={styles.list}>
      {own.map((device) => (
        <MyApplianceList key={device.device_id} device={device} />
      ))}
      {own.length === 0 && <Empty>{t('emptyAppliancesMessage')}</Empty>}
    </ScrollView>
  );
}

const useSharedDevices = createQueryHook(GetSharedDevicesDocument);

/** Returns the appliances that others share with the user, including invitations and requests. */
function useSharedWithUser() {
  const userId = useAppSelector(userIdSelector);
  const { data, loading, error, refetch } = useNoNullQuery(useSharedDevices, {
    freshness: 'current',
  });
  // Undefined as long as no list has arrived, which the code below distinguishes from an empty
  // list.
  const all = data.sharedDevices?.shared_devices;
  // Shares that the user gives to others are dropped by their owner. The requester isn't checked,
  // so the user's own requests for someone else's appliance stay in the list. The time is read
  // when the response or the user changes, not on each render.
  const shares = useMemo(
    () => (all ?? []).filter((share) => share.owner_id !== userId && isLiveShare(share, Date.now())),
    [all, userId],
  );
  // A request that has ended without an error and without a list is also passed on as a failure.
  // Otherwise the tab would stay blank, with neither rows nor a message.
  return {
    shares,
    isLoading: loading,
    // Only true after a response. Before that, it's unknown whether there are shared appliances.
    isEmpty: shares.length === 0 && Boolean(all),
    failure: useQueryFailure({ loading, error: error ?? (!loading && !all), refetch }),
    // The catch keeps a failed refresh from becoming an unhandled rejection. What the user sees of
    // a failure comes from `failure`.
    refresh: () => void refetch().catch(() => undefined),
  };
}

function SharedAppliances({
  shares,
  isLoading,
  isEmpty,
  failure,
  refresh,
}: ReturnType<typeof useSharedWithUser>) {
  const t = useTexts();
  const styles = useStyles();
  // Rows, the empty message and the failure exclude each other. If a refresh fails while there are
  // rows, the rows stay and the failure isn't shown. The refresh indicator also stops as soon as
  // there is a failure.
  return (
    <ScrollView
      refreshControl={<RefreshControlLoader refreshing={isLoading && !failure} onRefresh={refresh} />}
      contentContainerStyle={styles.list}
    >
      {shares.map((share) => (
        <SharedApplianceListItem key={share.shared_device_id} sharedDevice={share} />
      ))}
      {isEmpty && <Empty>{t('emptySharedMessage')}</Empty>}
      {failure && !isEmpty && shares.length === 0 && <LoadFailure {...failure} />}
    </ScrollView>
  );
}

function Empty({ children }: { children: ReactNode }) {
  const styles = useStyles();
  return (
    <View style={styles.empty}>
      <Typography variant="headline" color="textPrimary" textAlign="center">
        {children}
      </Typography>
      <DeprecatedIllustration name="missing1" />
    </View>
  );
}

/**
 * `flexGrow` on the list stretches short content to the height of the scroll view. Only then can
 * `empty` grow as well and center its message, while longer lists still scroll.
 */
const useStyles = makeStyles(({ spacing }) => ({
  tabs: { paddingVertical: spacing.sm },
  list: { flexGrow: 1, gap: spacing.s, paddingBottom: spacing.sm },
  empty: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.m },
}));
