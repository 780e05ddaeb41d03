/*
 * Lists the user's devices of the category that belongs to a model, and hands the chosen one to
 * the caller. The list holds IDs, and a press looks up the device and its status in the store at
 * that moment. A device that can be chosen is reported and the drawer closes, while any other
 * status leads to a second drawer that may still end in a choice. Users who miss their device can
 * leave the list to connect a new one.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { DeviceModelCategoryMap, SMART_COOKER_CATEGORY } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { StatusEnum } from '@/state/device/connectivity';
import { deviceSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { getConnectivity, useConnectivity } from '@/state/device/useConnectivity';
import { Alert } from '@/ui/design/controls/Alert';
import { DrawerComponent } from '@/ui/design/controls/drawer/DrawerComponent';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { DeviceCard } from './DeviceCard';

/**
 * Heights before scaling. They pass through scaledHeight and are then multiplied by the text
 * scale, so that larger text gets more room.
 */
const HEIGHT = 400;
const HEIGHT_WITH_WARNING = 500;

export const SelectDeviceDrawer = memo(function SelectDeviceDrawer({
  modelNumber,
  selectedDeviceId,
  allowSelectingDisconnected = false,
  showProbeLimitWarning = false,
  onDeviceSelected,
}: DialogProps['SelectDeviceDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'selectDeviceDrawer' });
  // Records without a device_id are dropped here, because the cards and the press handler find a
  // device by its ID.
  const deviceIds = useConnectivity(modelNumber, ({ getCategoryDevicesSorted }) =>
    getCategoryDevicesSorted().flatMap(({ device_id }) => device_id ?? []),
  );
  const { connect } = useSliceActions('Device');
  const { dimensions } = useTheme();
  const growth = useTextScale();
  const hide = useDialogHide();
  const styles = useStyles();
  // A model that the map doesn't know is treated as a smart cooker, so the title still has a
  // category.
  const categoryShortCode = getShortCode(DeviceModelCategoryMap[modelNumber] ?? SMART_COOKER_CATEGORY);
  const height = dimensions.scaledHeight(showProbeLimitWarning ? HEIGHT_WITH_WARNING : HEIGHT);

  // The caller learns of the device before the drawer starts to close.
  function select(device: DeviceRecord) {
    onDeviceSelected(device);
    hide();
  }
  function press(deviceId: string) {
    // Reads the store directly instead of a value from the last render. The status may have
    // changed since the card was drawn, and the press has to be judged by the current one.
    const state = getStore().getState();
    const device = deviceSelector(state, { deviceId }) ?? {};
    const status = getConnectivity(state, modelNumber).getDeviceStatus({ deviceId });
    // An available device can be chosen in any case. A disconnected one needs the caller's
    // permission, and other statuses, such as those of a busy device, never pass.
    const canBeChosen =
      status === StatusEnum.Available || (status === StatusEnum.Disconnected && allowSelectingDisconnected);
    if (canBeChosen) return select(device);
    // Shows why the device can't be chosen, with two ways on. Reconnecting closes this list
    // without a choice, while ending the cook there selects the device as if it had been
    // available.
    modalPortal.show('DeviceStatusDrawer', { device, onReconnect: hide, onEndCook: () => select(device) });
  }
  function register() {
    hide();
    connect({ modelNumber });
  }

  // The height is fixed, so dynamic sizing is off and the cards scroll inside it. If scaledHeight
  // left 500 unchanged, a text scale of 1.2 would give a drawer of 600.
  return (
    <DrawerComponent
      title={t('title', { categoryShortCode })}
      disableBottomSheetView={true}
      enableDynamicSizing={false}
      snapPoints={[height * growth]}
      buttons={[{ children: t('back'), variant: 'transparent', closeOnPress: true }]}
    >
      <DrawerScrollView style={styles.list} contentContainerStyle={styles.cards}>
        {showProbeLimitWarning && (
          <Alert
            variant="warning"
            title={t('probeLimitTitle')}
            body={t('probeLimitBody')}
            bodyVariant="footnote"
          />
        )}
        {deviceIds.map((deviceId) => (
          <DeviceCard
            key={deviceId}
            deviceId={deviceId}
            isSelected={deviceId === selectedDeviceId}
            allowSelectingDisconnected={allowSelectingDisconnected}
            onPress={() => press(deviceId)}
          />
        ))}
        <View style={styles.register}>
          <Typography variant="footnote" color="textPrimary" textAlign="center">
            {t('dontSeeDevice', { categoryShortCode })}
            <Typography variant="footnote" color="textAccent" onPress={register}>
              {t('registerHere')}
            </Typography>
          </Typography>
        </View>
      </DrawerScrollView>
    </DrawerComponent>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  list: { flex: 1 },
  cards: { gap: spacing.s },
  register: { paddingVertical: spacing.sm },
}));
