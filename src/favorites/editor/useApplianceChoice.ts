import { useState } from 'react';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
import type { SelectedDevice } from '@/cooking/setup/connectivity/entries';
import { ScreenVariantEnum } from '@/cooking/setup/SaveFavoriteDrawer';
import { getStore } from '@/state/access/store';
import { StatusEnum } from '@/state/device/connectivity';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { connectivityOf } from '@/state/device/useConnectivity';
import { useFeatureCompatibility } from '@/state/device/useFeatureCompatibility';
import { isTakenSelector } from '@/state/process/whose';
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

/** Finds the appliance that is to cook a favourite, or to keep a copy of it. Where there is a choice, a drawer asks. */
export function useApplianceChoice({ params, data, runOn, downloadTo }: Options) {
  const { modelNumber, variant, deviceId = '' } = params;
  // It also sees to it that the rules are loaded.
  useFeatureCompatibility();
  const needs = getFavoriteMethod(modelNumber, data) === COOKING_METHOD.SOUS_VIDE ? SOUS_VIDE : undefined;
  const [asksFor, setAsksFor] = useState<'run' | 'download'>();

  /** The one cooker that will do, if there is no choice. */
  function findCooker(ignoreInUse: boolean) {
    if (!smartCookerTypes.includes(modelNumber)) return undefined;
    const state = getStore().getState();
    const { getSingleAvailableDeviceId, getDeviceStatus } = connectivityOf(state, modelNumber);
    const single = getSingleAvailableDeviceId(ignoreInUse);
    const question = { deviceId: single ?? '', checkCompatibility: needs, ignoreInUse };
    return single && getDeviceStatus(question) === StatusEnum.Available ? single : undefined;
  }

  function run() {
    if (variant === ScreenVariantEnum.Favorite) {
      const cooker = findCooker(false);
      return cooker ? runOn([{ deviceId: cooker }]) : setAsksFor('run');
    }
    const state = getStore().getState();
    if (isTakenSelector(state, { deviceId })) return modalPortal.show('EndCookModal', { deviceId });
    // The drawer explains the update.
    const { hasIncompatibleFeature } = connectivityOf(state, modelNumber);
    const { device } = uniqueDevicesSelector(state)[deviceId] ?? {};
    return hasIncompatibleFeature(device, needs) ? setAsksFor('run') : runOn([{ deviceId }]);
  }

  function download() {
    const cooker = findCooker(true);
    if (cooker) void downloadTo(cooker);
    else setAsksFor('download');
  }

  return {
    run,
    download,
    drawer: {
      isOpen: !!asksFor,
      deviceType: modelNumber,
      ignoreInUse: asksFor === 'download',
      isSelectMultiple: thermometerTypes.includes(modelNumber),
      checkCompatibility: needs,
      comingCook: asksFor === 'run' ? data : undefined,
      onClosed: () => setAsksFor(undefined),
      onDeviceSelected(devices: readonly SelectedDevice[]) {
        if (asksFor !== 'download') runOn(devices);
        else if (devices[0]) void downloadTo(devices[0].deviceId);
      },
    },
  };
}
