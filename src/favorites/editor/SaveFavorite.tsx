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
import { useSpokenNames } from '@/i18n/useSpokenNames';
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
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { ScreenMessage } from '@/ui/shared/screen/ScreenMessage';
import type { EditorParams, FavoriteData } from './editorParams';
import {
  getFavoriteDeviceName,
  getFavoriteSubtitle,
  getPresetDescription,
  getPrimaryButtonData,
  getSecondaryButtonData,
  getSummary,
} from './editorTexts';
import { logFavorite } from './favoriteAnalytics';
import { type FavoriteSelectionKey, getRows } from './favoriteRows';
import { openSettingPicker } from './openSettingPicker';
import { ParamRow, switchedFields } from './ParamRow';
import { useApplianceChoice } from './useApplianceChoice';
import { useEditorMessage } from './useEditorMessage';
import { useFavoriteDownload } from './useFavoriteDownload';
import { useFavoriteEdits } from './useFavoriteEdits';
import { useFavoriteRun } from './useFavoriteRun';
import { useFavoriteStoring } from './useFavoriteStoring';
import { useLater } from './useLater';

/** A drawer, or what came before it, has gone then. */
const HAND_OVER_MS = 600;

/** One saved cook setting: changed, copied, deleted or cooked. A person who comes back to it with another one starts anew. */
export const SaveFavorite = memo(function SaveFavorite({ route }: { route: { params: EditorParams } }) {
  return <FavoriteEditor key={JSON.stringify(route.params)} params={route.params} />;
});

function FavoriteEditor({ params }: { params: EditorParams }) {
  const { navTitle, modelNumber, variant, deviceId = '' } = params;
  const isInApp = variant === ScreenVariantEnum.Favorite;
  const isThermometer = thermometerTypes.includes(modelNumber);
  const isCooker = smartCookerTypes.includes(modelNumber);
  const isOven = smartToafTypes.includes(modelNumber);
  const speak = useSpokenNames();
  const styles = useStyles();
  const { goBack, isFocused } = useAppNavigation();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit ?? TEMP_UNIT.FAHRENHEIT;
  const later = useLater();
  const list = useRef<ComponentRef<typeof ScrollView>>(null);
  const { message, say } = useEditorMessage();

  const { data, isTemperatureEdited, change } = useFavoriteEdits(params);
  const shown = { data, modelNumber, tempUnit };
  const summary = getSummary(shown);
  const tell = (event: Parameters<typeof logFavorite>[0]['event']) =>
    logFavorite({ event, data, deviceId, modelNumber, summary });

  const [isMoreOpen, setMoreOpen] = useState(false);
  const storing = useFavoriteStoring({
    params,
    data,
    isTemperatureEdited,
    say,
    tell,
    onDeleteEnd(isDeleted) {
      setMoreOpen(false);
      if (!isDeleted) return;
      if (isInApp) tell('appDeleted');
      // Somebody may have left already.
      later(() => isFocused() && goBack(), HAND_OVER_MS);
    },
  });
  const download = useFavoriteDownload({
    data,
    say,
    onBegin: () => setMoreOpen(true),
    onStored: () => tell('deviceSaved'),
  });
  const run = useFavoriteRun({ params, data, onBegin: () => tell('appStarted') });
  const choice = useApplianceChoice({ params, data, runOn: run.runOn, downloadTo: download.downloadTo });

  const singleAvailableDevice = useConnectivity(modelNumber, ({ getSingleAvailableDeviceId }) =>
    isInApp ? getSingleAvailableDeviceId() : undefined,
  );
  const deviceName = useAppSelector((state) => {
    const uniqueDevices = uniqueDevicesSelector(state);
    const name = getFavoriteDeviceName({ deviceId, singleAvailableDevice, uniqueDevices });
    // Another pot may have the same one.
    return name && deviceNameSelector(state, { deviceId: deviceId || singleAvailableDevice });
  });
  const primary = getPrimaryButtonData({
    variant,
    isLoading: run.isStarting,
    // An oven is always asked for: somebody has to press Start on it.
    deviceName: isOven ? undefined : deviceName,
  });
  const secondary = getSecondaryButtonData(storing.isUpdating, storing.isUpdated, storing.hasChanges);
  const avatarIcon = data.icon
    ? { uri: createAndResizeImageUrl({ fileName: data.icon, size: '128' }) }
    : ('manual' as const);
  const text = message ?? getErrorText(run.error);

  return (
    <View style={styles.screen}>
      <NavBar
        title={navTitle}
        leftComponent="backButton"
        hasBorderBottom={false}
        onBackButtonPress={storing.hasChanges ? () => askToSave(storing.update, goBack) : goBack}
        rightComponent={{ icon: 'more', accessibilityLabel: speak('more'), onPress: () => setMoreOpen(true) }}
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
            deed="start"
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
          onPress={storing.update}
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
        isSaving={storing.isCopying}
        isSaved={storing.isCopied}
        isDownloading={download.isDownloading}
        isDownloaded={download.isDownloaded}
        isDeleting={storing.isDeleting}
        onSave={storing.copyToApp}
        onDownload={() => {
          setMoreOpen(false);
          later(choice.download, HAND_OVER_MS);
        }}
        onDelete={storing.remove}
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
  const turn = (position: number, key: FavoriteSelectionKey) => {
    const field = switchedFields[key];
    if (field) change(field, position);
  };
  return getRows(edited).map((row) => (
    <ParamRow
      key={row.key}
      selection={row}
      calculationData={edited.data}
      listOnPress={open}
      switchOnPress={turn}
    />
  ));
}

function askToSave(save: () => void, leave: () => void): void {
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
