import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { DeviceModelCategoryMap, getModelPrefix } from '@/base/catalogue/appliances';
import type { DiscoveredPeripheral } from '@/state/bluetooth/types';
import type { OnboardingRouteParams } from '../params';

/** Which kind of appliance to look for. A link may name a model in its place. */
export function getWantedCategory({ deviceCategory, model_number }: OnboardingRouteParams = {}) {
  return deviceCategory || DeviceModelCategoryMap[getModelPrefix(model_number) ?? ''];
}

/** An appliance without a display is taken only from close by: nobody could tell it from the neighbour's by its name. */
export function getNearbyAppliances(
  peripherals: Readonly<Record<string, DiscoveredPeripheral>>,
  deviceCategory: string,
): DiscoveredPeripheral[] {
  return Object.values(peripherals)
    .filter(({ advertisingData: { category_id, has_display, rssiLevel } = {} }) => {
      return category_id === deviceCategory && (has_display || rssiLevel === 'HIGH');
    })
    .sort((a, b) => compare(a.name ?? '', b.name ?? '') || compare(a.id, b.id));
}

const compare = (a: string, b: string) => Number(a > b) - Number(a < b);

export const hasDisplay = (deviceCategory: string) => DeviceCategoryInfo[deviceCategory]?.hasDisplay ?? true;

/** The name that the appliance shows and advertises. */
export const getAdvertisedName = ({ advertising, name }: DiscoveredPeripheral): string =>
  (advertising as { localName?: string } | undefined)?.localName ?? name ?? '';
