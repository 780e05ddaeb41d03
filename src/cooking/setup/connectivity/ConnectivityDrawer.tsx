/*
 * Lists the appliances of one category, collects the user's picks in `chosen` and hands the usable
 * ones to `onDeviceSelected`. `useList` supplies the appliances and tells whether a hub is
 * disconnected or no probe is registered. Presses on entries go to `useEntryPress`, which receives
 * callbacks to select an entry or to close this drawer and continue elsewhere. Selection results
 * and connection flows are delayed through `later`, so that the drawer has time to close first.
 */
import { memo, useState } from 'react';
import { View } from 'react-native';
import { DeviceModelCategoryMap, SMART_COOKER_CATEGORY, thermometerTypes } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import type { FeatureName } from '@/base/catalogue/features';
import { capitalize } from '@/base/text';
import { TORVEL_URL_CONSTANTS } from '@/base/websitePages';
import { useTranslation } from '@/i18n/useTranslation';
import { logClick } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import { openLink } from '@/platform/links/openLink';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { StatusEnum } from '@/state/device/connectivity';
import { getRegisteredProbes } from '@/state/device/registeredProbes';
import type { UpcomingCook } from '@/state/device/upcomingCook';
import { useConnectivity } from '@/state/device/useConnectivity';
import { screenLocationSelector } from '@/state/screen/selectors';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import type { DeprecatedDrawerFooterProps } from '@/ui/design/legacy/drawer/DeprecatedDrawerFooter';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Tips } from '@/ui/shared/cards/Tips';
import { InsertProbeNote } from '../InsertProbeNote';
import { ConnectivityDrawerDevice } from './ConnectivityDrawerDevice';
import { choose, type SelectedDevice } from './entries';
import { ProcessModal } from './ProcessModal';
import { ReconnectModal } from './ReconnectModal';
import { useEntryPress } from './useEntryPress';

/** Time in ms that this drawer needs to close before something else can open. */
const HAND_OVER_MS = 600;

interface Props {
  isOpen: boolean;
  /** A model number, or the prefix of a category's model numbers. The drawer lists the appliances of that category. */
  deviceType: string;
  /** Cook that starts on the chosen probes when the drawer has closed. */
  comingCook?: UpcomingCook;
  /** Estimated length of the cook, in seconds. Batteries should last for it. */
  estCookingTime?: number;
  /**
   * Id of the cook that needs an appliance, if the cook already exists. An appliance that this cook already uses counts
   * as free.
   */
  requestingCookId?: string;
  /** Whether the user can also choose appliances that are cooking. */
  ignoreInUse?: boolean;
  isSelectMultiple?: boolean;
  /** Features that the appliance must support. */
  checkCompatibility?: readonly FeatureName[];
  /**
   * By the time this runs, the picks have been cleared, so the next opening starts without a
   * selection.
   */
  onClosed?: () => void;
  /** Called when the drawer closes because the user must do something else first, for example connect an appliance. */
  onDeviceConnect?: () => void;
  /**
   * Gets at least one entry, because the next button is disabled while no chosen entry is usable.
   */
  onDeviceSelected: (devices: SelectedDevice[]) => void;
}

/** Lets the user choose an appliance or probes for a cook, and helps if one can't be used yet. */
export const ConnectivityDrawer = memo(function ConnectivityDrawer(props: Props) {
  const { deviceType, estCookingTime = 0, ignoreInUse = false, isSelectMultiple = false } = props;
  const { requestingCookId, checkCompatibility, onClosed, onDeviceConnect, onDeviceSelected } = props;
  const { t } = useTranslation('portal', { keyPrefix: 'connectivityDrawer' });
  const styles = useStyles();
  const { connect } = useSliceActions('Device');
  const screen = useAppSelector(screenLocationSelector);
  const { deviceIds, hasDisconnectedHub, hasNoProbes } = useList(deviceType, ignoreInUse, requestingCookId);

  // Own copy of the prop, so that the drawer can close itself before the parent reacts.
  const [isOpen, setOpen] = useState(props.isOpen);
  // Remembers the last prop value, so that just a change of the prop overrides the local state. If
  // the drawer closes itself while the prop is still true, it stays closed until the prop goes to
  // false and back to true.
  const [wasOpen, setWasOpen] = useState(props.isOpen);
  // Setting state during render makes React render again at once, before the children, so no frame
  // shows the old state. `wasOpen` must be updated here too, or the condition would stay true and
  // the renders would loop.
  if (wasOpen !== props.isOpen) {
    setWasOpen(props.isOpen);
    setOpen(props.isOpen);
  }
  // May hold entries that have become unusable since the tap. `usableDevices` filters them out for
  // the button and the result.
  const [chosen, setChosen] = useState<readonly SelectedDevice[]>([]);
  const select = (entry: SelectedDevice) => setChosen((all) => choose(all, entry, isSelectMultiple));

  const later = (run: () => void) => setTimeout(run, HAND_OVER_MS);
  // Starts closing and informs the parent at once, but runs `next` only after the delay.
  function closeThen(next: () => void) {
    setOpen(false);
    onDeviceConnect?.();
    later(next);
  }
  // Connects an appliance that is already in the list, hence the id. `addAppliance` passes none,
  // as its appliance isn't known yet.
  const setUp = ({ deviceId }: SelectedDevice) =>
    closeThen(() => connect({ deviceId, modelNumber: deviceType, isReconnect: true }));
  // Returns the press handler for the entries and the props of the two modals at the end of the
  // markup.
  const obstacles = useEntryPress({ deviceType, estCookingTime, isOpen, select, later, closeThen, setUp });

  // The click is logged right away, while the connection waits for the drawer to close. The
  // caption passed in tells apart the two buttons that lead here.
  function addAppliance(component_content: string) {
    closeThen(() => connect({ modelNumber: deviceType }));
    logClick(screen, {
      screen_context: 'connectivity_drawer',
      component_name: ComponentNames.add_appliance_button,
      component_content,
      feature_code: 'onboarding',
    });
  }

  // Checks the picks against the current connectivity, so an appliance that disconnects after the
  // tap no longer counts, but counts again once it is available. An entry with a `subDeviceId` is
  // a probe and passes with any status except `InUse`, so a probe with a low battery stays in. An
  // entry without one must be exactly `Available`, with the compatibility check and `ignoreInUse`
  // applied.
  const usableDevices = useConnectivity(
    deviceType,
    (connectivity) =>
      chosen.filter(({ deviceId, subDeviceId }) =>
        subDeviceId
          ? // Leave out probes whose previous cook hasn't ended.
            connectivity.getProbeStatus(deviceId, subDeviceId) !== StatusEnum.InUse
          : connectivity.getDeviceStatus({ deviceId, checkCompatibility, ignoreInUse }) ===
            StatusEnum.Available,
      ),
    requestingCookId,
  );
  // The empty list must be checked first: `hasNoProbes` is also true for a thermometer category
  // without appliances, and the shop button would then not be reached.
  function getButton(): NonNullable<DeprecatedDrawerFooterProps['buttons']>[number] {
    if (deviceIds.length === 0) {
      return { text: t('shopTorvel'), onPress: () => openLink(TORVEL_URL_CONSTANTS.TORVEL_SHOP) };
    }
    if (hasNoProbes) return { text: t('addAppliance'), onPress: () => addAppliance(t('addAppliance')) };
    return {
      text: t('next'),
      disabled: usableDevices.length === 0,
      // The delayed call keeps the list from the moment of the press, so clearing `chosen` when
      // the drawer closes doesn't empty the result.
      onPress() {
        setOpen(false);
        later(() => onDeviceSelected(usableDevices));
      },
    };
  }
  // Small if there is no appliance, or a single hub without probes, as the list is then at most
  // one entry long.
  const isShort = deviceIds.length === 0 || (hasNoProbes && deviceIds.length === 1);
  // The modals are siblings of the drawer, not children, so they can show while it is closed. The
  // list item for adding an appliance is left out when the footer button already offers the same,
  // which is the case for hubs without any probes.
  return (
    <>
      <DeprecatedDrawer
        isOpen={isOpen}
        onClosed={() => {
          setOpen(false);
          setChosen([]);
          onClosed?.();
        }}
        size={isShort ? 'small' : 'medium'}
        headerVariant="header1"
        title={capitalize(
          t('title', {
            deviceShortCode: getShortCode(DeviceModelCategoryMap[deviceType] ?? SMART_COOKER_CATEGORY),
          }),
        )}
        buttons={[getButton()]}
        note={
          <InsertProbeNote
            cooks={usableDevices.map(({ subDeviceId }) => ({
              ...props.comingCook,
              probe_address: subDeviceId,
            }))}
          />
        }
      >
        {hasDisconnectedHub && (
          <View style={styles.tip}>
            <Tips
              content={t('tips')}
              icon="infoSquare"
              color="primary"
              backgroundColor="dropShadow"
              disabled={true}
            />
          </View>
        )}
        {deviceIds.map((deviceId) => (
          <ConnectivityDrawerDevice
            key={deviceId}
            deviceId={deviceId}
            ignoreInUse={ignoreInUse}
            requestingCookId={requestingCookId}
            isSelectMultiple={isSelectMultiple}
            selectedDevices={chosen}
            checkCompatibility={checkCompatibility}
            onDevicePress={obstacles.press}
            onAddProbe={setUp}
          />
        ))}
        {(!hasNoProbes || deviceIds.length === 0) && (
          <DeprecatedListItem
            role="button"
            description={t('addTorvelAppliance')}
            actionElement={<DeprecatedIcon name="addCircle" size={24} color="text" />}
            onPress={() => addAppliance(t('addTorvelAppliance'))}
          />
        )}
      </DeprecatedDrawer>
      <ProcessModal {...obstacles.ending} />
      <ReconnectModal {...obstacles.reconnecting} />
    </>
  );
});

/** The appliances to choose from, the usable ones first. */
function useList(deviceType: string, ignoreInUse: boolean, requestingCookId: string | undefined) {
  // `flatMap` with `?? []` drops entries without an id, so the result holds plain ids in the
  // sorted order.
  const deviceIds = useConnectivity(
    deviceType,
    ({ getCategoryDevicesSorted }) =>
      getCategoryDevicesSorted(ignoreInUse).flatMap(({ device_id }) => device_id ?? []),
    requestingCookId,
  );
  const isThermometer = thermometerTypes.includes(deviceType);
  // The category check sits inside the callback because hooks must run on each render. For other
  // categories the result is false, and the tip doesn't show.
  const hasDisconnectedHub = useConnectivity(
    deviceType,
    ({ getDeviceStatus }) =>
      isThermometer &&
      deviceIds.some((deviceId) => getDeviceStatus({ deviceId }) === StatusEnum.Disconnected),
  );
  // A single registered probe on one of the hubs makes this false. `every` is true for an empty
  // list, so users of the flag must also look at `deviceIds.length`.
  const hasNoProbes = useAppSelector(
    (state) =>
      isThermometer && deviceIds.every((deviceId) => getRegisteredProbes(state, { deviceId }).length === 0),
  );
  return { deviceIds, hasDisconnectedHub, hasNoProbes };
}

const useStyles = makeStyles(({ spacing }) => ({ tip: { paddingBottom: spacing.s } }));
