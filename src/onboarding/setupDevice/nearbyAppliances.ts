import { DeviceCategoryInfo } from '@/base/catalogue/appliancePictures';
import { DeviceModelCategoryMap, getModelPrefix } from '@/base/catalogue/appliances';
import type { DiscoveredPeripheral } from '@/state/bluetooth/types';
import type { OnboardingRouteParams } from '../params';

/**
 * Returns the category of appliances to search for. Links may contain a model instead of a category. A link's category
 * is ignored if users can't add such appliances. The app itself also opens this step to reconnect dehydrators.
 */
export function getWantedCategory(params: OnboardingRouteParams = {}) {
  const { deviceCategory = '', model_number, isLinked } = params;
  const isAllowed = !isLinked || Object.hasOwn(DeviceCategoryInfo, deviceCategory);
  return (isAllowed && deviceCategory) || DeviceModelCategoryMap[getModelPrefix(model_number) ?? ''];
}

/**
 * Returns the appliances of a category that can be chosen. Appliances without a display are only included if they are
 * ready to pair and close, because their name alone wouldn't tell them from a neighbour's appliance. Signals vary, so an
 * appliance that is already `listed` stays until its signal is weak.
 */
export function getNearbyAppliances(
  peripherals: Readonly<Record<string, DiscoveredPeripheral>>,
  deviceCategory: string,
  listed: readonly DiscoveredPeripheral[] = [],
): DiscoveredPeripheral[] {
  const isListed = (id: string) => listed.some((appliance) => appliance.id === id);
  return Object.values(peripherals)
    .filter(({ id, advertisingData: { category_id, has_display, rssiLevel, pairing_disabled } = {} }) => {
      const isClose = rssiLevel === 'HIGH' || (rssiLevel === 'MEDIUM' && isListed(id));
      return category_id === deviceCategory && (has_display || (isClose && pairing_disabled !== 1));
    })
    .sort((a, b) => compare(a.name ?? '', b.name ?? '') || compare(a.id, b.id));
}

const compare = (a: string, b: string) => Number(a > b) - Number(a < b);

export const hasDisplay = (deviceCategory: string) => DeviceCategoryInfo[deviceCategory]?.hasDisplay ?? true;

/** Returns the name that the appliance shows and advertises. */
export const getAdvertisedName = ({ advertising, name }: DiscoveredPeripheral): string =>
  (advertising as { localName?: string } | undefined)?.localName ?? name ?? '';
