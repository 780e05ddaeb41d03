/*
 * Decides which appliance a favourite is cooked on or copied to. If exactly one suitable cooker
 * can be found, or the favourite already belongs to a cooker that is ready, the run or copy goes
 * ahead at once through runOn or downloadTo. Otherwise choicePurpose is set, which opens the
 * drawer, and the user's selection there continues the same action.
 */
import { useState } from 'react';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import type { SelectedDevice } from '@/cooking/setup/connectivity/entries';
import { ScreenVariantEnum } from '@/cooking/setup/SaveFavoriteDrawer';
import { getStore } from '@/state/access/store';
import { StatusEnum } from '@/state/device/connectivity';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { getConnectivity } from '@/state/device/useConnectivity';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { mustEndCookFirstSelector } from '@/state/process/cookOwner';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import type { EditorParams, FavoriteData } from './editorParams';
import { getFavoriteMethod } from './favoriteRows';

const SOUS_VIDE = [FeatureCompatibilityNameEnum.SousVide] as const;

interface Options {
  params: EditorParams;
  data: FavoriteData;
  runOn: (devices: readonly SelectedDevice[]) => void;
  downloadTo: (deviceId: string) => Promise<unknown>;
}

/**
 * Returns functions that find the appliance for cooking a favourite, or the cooker for storing a copy of it. If the
 * user has to choose, a drawer opens.
 */
export function useApplianceChoice({ params, data, runOn, downloadTo }: Options) {
  const { modelNumber, variant, deviceId = '' } = params;
  // Called only to load the feature rules that are read below.
  useFeatureCompatibility();
  // Sous vide is the one method that demands a feature of the cooker. Thermometers get their own
  // method number from getFavoriteMethod, so they never set this.
  const needs = getFavoriteMethod(modelNumber, data) === COOKING_METHOD.SOUS_VIDE ? SOUS_VIDE : undefined;
  // Undefined while the drawer is closed. Otherwise it also tells onDeviceSelected what to do with
  // the selection.
  const [choicePurpose, setChoicePurpose] = useState<'run' | 'download'>();

  /** Returns the only available cooker. Undefined if there are several or none. */
  function findCooker(ignoreInUse: boolean) {
    // Other appliances are not picked automatically, so the user selects them in the drawer.
    if (!smartCookerTypes.includes(modelNumber)) return undefined;
    const state = getStore().getState();
    const { getSingleAvailableDeviceId, getDeviceStatus } = getConnectivity(state, modelNumber);
    const single = getSingleAvailableDeviceId(ignoreInUse);
    // Being the single candidate isn't enough: the status is checked too, with the needed feature.
    // A cooker with any status but Available gives undefined, and the drawer opens instead.
    const criteria = { deviceId: single ?? '', checkCompatibility: needs, ignoreInUse };
    return single && getDeviceStatus(criteria) === StatusEnum.Available ? single : undefined;
  }

  function run() {
    if (variant === ScreenVariantEnum.Favorite) {
      // A favourite from the account isn't tied to a cooker, so one has to be found. Cookers in
      // use are not ignored here, whereas download passes true.
      const cooker = findCooker(false);
      return cooker ? runOn([{ deviceId: cooker }]) : setChoicePurpose('run');
    }
    const state = getStore().getState();
    // From here on the favourite belongs to the cooker deviceId, so no other is searched for. A
    // cook that has to end first stops the run before compatibility is checked.
    if (mustEndCookFirstSelector(state, { deviceId })) return modalPortal.show('EndCookModal', { deviceId });
    // Open the drawer if the cooker needs an update first. The drawer explains that.
    const { hasIncompatibleFeature } = getConnectivity(state, modelNumber);
    // If the store doesn't know the cooker, device is undefined.
    const { device } = uniqueDevicesSelector(state)[deviceId] ?? {};
    return hasIncompatibleFeature(device, needs) ? setChoicePurpose('run') : runOn([{ deviceId }]);
  }

  function download() {
    const cooker = findCooker(true);
    if (cooker) void downloadTo(cooker);
    else setChoicePurpose('download');
  }

  return {
    run,
    download,
    drawer: {
      isOpen: !!choicePurpose,
      deviceType: modelNumber,
      ignoreInUse: choicePurpose === 'download',
      isSelectMultiple: thermometerTypes.includes(modelNumber),
      checkCompatibility: needs,
      comingCook: choicePurpose === 'run' ? data : undefined,
      onClosed: () => setChoicePurpose(undefined),
      // Only running passes on the whole selection, which can hold several probes. A copy goes to
      // the first device, and an empty selection copies nothing.
      onDeviceSelected(devices: readonly SelectedDevice[]) {
        if (choicePurpose !== 'download') runOn(devices);
        else if (devices[0]) void downloadTo(devices[0].deviceId);
      },
    },
  };
}
