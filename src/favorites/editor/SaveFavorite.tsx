import { type ComponentRef, memo, useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { createAndResizeImageUrl } from '@/cloud/graphql/media/images';
import { SetDeviceModal } from '@/cooking/cooker/setCook/SetDeviceModal';
import { ConnectivityDrawer } from '@/cooking/setup/connectivity/ConnectivityDrawer';
import { SaveFavoriteDrawer, ScreenVariantEnum } from '@/cooking/setup/SaveFavoriteDrawer';
import { getErrorText } from '@/i18n/getErrorText';
import { i18n } from '@/i18n/i18n';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useAppSelector } from '@/state/access/hooks';
import { deviceNameSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { useConnectivity } from '@/state/device/useConnectivity';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { DeprecatedButton } from '@/ui/design/legacy/DeprecatedButton';
import { DeprecatedDrawerHeader } from '@/ui/design/legacy/drawer/DeprecatedDrawerHeader';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ScreenMessage } from '@/ui/shared/screen/ScreenMessage';
import type { EditorParams, FavoriteData } from './editorParams';
import {
  getFavoriteDeviceName,
  getFavoriteSubtitle,
  getFavoriteSummary,
  getPresetDescription,
  getPrimaryButtonData,
  getSecondaryButtonData,
} from './editorTexts';
import { logFavorite } from './favoriteAnalytics';
import { type FavoriteSelectionKey, getFavoriteRows } from './favoriteRows';
import { openSettingPicker } from './openSettingPicker';
import { ParamRow, switchedFields } from './ParamRow';
import { useApplianceChoice } from './useApplianceChoice';
import { useEditorMessage } from './useEditorMessage';
import { useFavoriteDownload } from './useFavoriteDownload';
import { useFavoriteEdits } from './useFavoriteEdits';
import { useFavoriteRun } from './useFavoriteRun';
import { useFavoriteStorage } from './useFavoriteStorage';
import { useSetTimeout } from './useSetTimeout';

/** Time that a drawer takes to close. The next drawer or screen opens after that. */
const DRAWER_CLOSE_MS = 600;

/**
 * Shows a favourite, which the user can change, copy, delete or cook. Opening another favourite on the same screen
 * starts a new editor.
 */
export const SaveFavorite = memo(function SaveFavorite({ route }: { route: { params: EditorParams } }) {
  return <FavoriteEditor key={JSON.stringify(route.params)} params={route.params} />;
});

function FavoriteEditor({ params }: { params: EditorParams }) {
  const { navTitle, modelNumber, variant, deviceId = '' } = params;
  const isInApp = variant === ScreenVariantEnum.Favorite;
  const isThermometer = thermometerTypes.includes(modelNumber);
  const isCooker = smartCookerTypes.includes(modelNumber);
  const isOven = smartToafTypes.includes(modelNumber);
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  const { goBack, isFocused } = useAppNavigation();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit ?? TEMP_UNIT.FAHRENHEIT;
  const later = useSetTimeout();
  const list = useRef<ComponentRef<typeof ScrollView>>(null);
  const { message, showMessage } = useEditorMessage();

  const { data, isTemperatureEdited, change } = useFavoriteEdits(params);
  const shown = { data, modelNumber, tempUnit };
  const summary = getFavoriteSummary(shown);
  const logFavoriteEvent = (event: Parameters<typeof logFavorite>[0]['event']) =>
    logFavorite({ event, data, deviceId, modelNumber, summary });

  const [isMoreOpen, setMoreOpen] = useState(false);
  const storage = useFavoriteStorage({
    params,
    data,
    isTemperatureEdited,
    showMessage,
    logFavoriteEvent,
    onDeleteEnd(isDeleted) {
      setMoreOpen(false);
      if (!isDeleted) return;
      if (isInApp) logFavoriteEvent('appDeleted');
      // Go back once the drawer has closed, unless the user has already left the screen.
      later(() => isFocused() && goBack(), DRAWER_CLOSE_MS);
    },
  });
  const download = useFavoriteDownload({
    data,
    showMessage,
    onBegin: () => setMoreOpen(true),
    onStored: () => logFavoriteEvent('deviceSaved'),
  });
  const run = useFavoriteRun({ params, data, onBegin: () => logFavoriteEvent('appStarted') });
  const choice = useApplianceChoice({ params, data, runOn: run.runOn, downloadTo: download.downloadTo });

  const singleAvailableDevice = useConnectivity(modelNumber, ({ getSingleAvailableDeviceId }) =>
    isInApp ? getSingleAvailableDeviceId() : undefined,
  );
  const deviceName = useAppSelector((state) => {
    const uniqueDevices = uniqueDevicesSelector(state);
    const name = getFavoriteDeviceName({ deviceId, singleAvailableDevice, uniqueDevices });
    // Use this selector, because it adds a number if several cookers have the same name.
    return name && deviceNameSelector(state, { deviceId: deviceId || singleAvailableDevice });
  });
  const primary = getPrimaryButtonData({
    variant,
    isLoading: run.isStarting,
    // Leave out the name of an oven. Ovens are never chosen automatically, because someone has to press Start on the
    // oven.
    deviceName: isOven ? undefined : deviceName,
  });
  const secondary = getSecondaryButtonData(storage.isUpdating, storage.isUpdated, storage.hasChanges);
  const avatarIcon = data.icon
    ? { uri: createAndResizeImageUrl({ fileName: data.icon, size: '128' }) }
    : ('manual' as const);
  const text = message ?? getErrorText(run.error);

  return (
    <View style={styles.screen}>
      <NavBar
        centerComponent={
          <Typography role="heading" aria-level={1} variant="subhead1" textAlign="center">
            {navTitle}
          </Typography>
        }
        leftComponent="backButton"
        hasBorderBottom={false}
        onBackButtonPress={storage.hasChanges ? () => showSaveConfirmation(storage.update, goBack) : goBack}
        rightComponent={{
          icon: 'more',
          accessibilityLabel: getAccessibleName('more'),
          onPress: () => setMoreOpen(true),
        }}
      />
      <ScrollView ref={list} contentContainerStyle={styles.list}>
        <DeprecatedDrawerHeader
          headerVariant="header2"
          avatarIcon={avatarIcon}
          title={getPresetDescription(data.description)}
          subtitle={getFavoriteSubtitle(shown)}
        />
        <ParamsRows {...{ data, modelNumber, isTemperatureEdited, change }} />
        {text ? (
          <View style={styles.message} onLayout={() => list.current?.scrollToEnd()}>
            <ScreenMessage text={text} color="danger" textAlign="center" />
          </View>
        ) : null}
      </ScrollView>
      <ScreenFooter style={styles.buttons}>
        {(isCooker || isThermometer || (isOven && data.cooking_methods?.length > 0)) && (
          <DeprecatedButton
            textTransform="none"
            disabled={primary.disabled}
            actionKey="start"
            onPress={isOven ? run.bake : choice.run}
          >
            {primary.text}
          </DeprecatedButton>
        )}
        <DeprecatedButton
          variant="text"
          color="neutral"
          loading={secondary.loading}
          disabled={secondary.disabled}
          onPress={storage.update}
        >
          {secondary.text}
        </DeprecatedButton>
      </ScreenFooter>
      <SaveFavoriteDrawer
        isOpen={isMoreOpen}
        closeDrawer={() => setMoreOpen(false)}
        isExistingFavorite={true}
        pageVariant={variant}
        title={summary}
        subtitle={getFavoriteSubtitle(shown)}
        avatarIcon={avatarIcon}
        modelNumber={modelNumber}
        deviceName={deviceName}
        error={text}
        isSaving={storage.isCopying}
        isSaved={storage.isCopied}
        isDownloading={download.isDownloading}
        isDownloaded={download.isDownloaded}
        isDeleting={storage.isDeleting}
        onSave={storage.copyToApp}
        onDownload={() => {
          setMoreOpen(false);
          later(choice.download, DRAWER_CLOSE_MS);
        }}
        onDelete={storage.remove}
      />
      {(isCooker || isThermometer) && <ConnectivityDrawer {...choice.drawer} />}
      {run.sentCook && <SetDeviceModal {...run.sentCook} />}
    </View>
  );
}

interface RowsProps {
  data: FavoriteData;
  modelNumber: string;
  isTemperatureEdited: boolean;
  change: (field: string, value: string | number) => void;
}

function ParamsRows({ change, ...edited }: RowsProps) {
  const open = (key: FavoriteSelectionKey) => openSettingPicker(key, { ...edited, change });
  const changeSwitch = (position: number, key: FavoriteSelectionKey) => {
    const field = switchedFields[key];
    if (field) change(field, position);
  };
  return getFavoriteRows(edited).map((row) => (
    <ParamRow
      key={row.key}
      selection={row}
      calculationData={edited.data}
      listOnPress={open}
      switchOnPress={changeSwitch}
    />
  ));
}

function showSaveConfirmation(save: () => void, leave: () => void): void {
  const t = i18n.bind('portal', 'saveFavoriteChangesModal');
  modalPortal.show('InfoModal', {
    size: 'small',
    title: t('title'),
    description: t('description'),
    buttons: [
      { text: t('dontSave'), closeOnPress: true, onPress: leave },
      { text: t('save'), color: 'textAccent', closeOnPress: true, onPress: save },
    ],
  });
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  screen: { flex: 1, backgroundColor: colors.bgMain },
  list: { flexGrow: 1, paddingBottom: spacing.sm },
  message: { padding: spacing.sm },
  buttons: { gap: spacing.s, paddingTop: spacing.s, paddingHorizontal: spacing.sm },
}));
