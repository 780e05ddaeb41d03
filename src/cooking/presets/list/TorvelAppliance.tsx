/*
 * Offers a preset branch that belongs to another appliance category as a card. The node's category
 * id leads to a short code, which selects the picture and texts, and to the model number of a
 * matching appliance that the user owns. With such a model, a press picks a device, directly or
 * through a drawer, and then selects the node. Without one, a press opens a drawer with links to
 * buy or register the appliance, and the node isn't selected.
 */
import { memo } from 'react';
import { DeviceCategoryInfo, getDevicePageByCategory } from '@/base/catalogue/appliancePictures';
import { DeviceShortCodeCategoryMap } from '@/base/catalogue/categoryShortCodes';
import { useTranslation } from '@/i18n/useTranslation';
import { openLink } from '@/platform/links/openLink';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { useStorageBoolean } from '@/state/access/storage';
import { getStore } from '@/state/access/store';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { deviceCategorySelector, modelsSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { getConnectivity } from '@/state/device/useConnectivity';
import type { RootState } from '@/state/slices';
import { SelectionCard } from '@/ui/shared/cards/SelectionCard';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

type ShortCode = keyof typeof DeviceShortCodeCategoryMap;

/**
 * Object.hasOwn accepts only the map's own keys, so a code that happens to match an inherited name
 * such as "toString" is rejected. The check also narrows the type for the lookup in the map.
 */
const isShortCode = (code = ''): code is ShortCode => Object.hasOwn(DeviceShortCodeCategoryMap, code);

/** Returns the model number of the user's first appliance of a category. Empty if there is none. */
function getOwnedModel(state: RootState, deviceCategoryId: string | undefined): string {
  const models = modelsSelector(state);
  // A device entry without a model number becomes an empty string here, so that the search below
  // works on strings only.
  const numbers = Object.values(uniqueDevicesSelector(state)).map(({ device }) => device?.model_number ?? '');
  return numbers.find((number) => models[number]?.category_id === deviceCategoryId) ?? '';
}

interface Props {
  node: CalculatorAppTree;
  howMany: number;
  onSelect: (node: CalculatorAppTree) => void;
  onDeviceSelected: (deviceId: string) => void;
}

/** Lets the user cook with another kind of appliance. If the user has none, shows information about it. */
export const TorvelAppliance = memo(function TorvelAppliance({
  node,
  howMany,
  onSelect,
  onDeviceSelected,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'setupCook' });
  const deviceCategoryId = node.data?.device_category_id;
  const shortCode = useAppSelector(
    (state) => deviceCategorySelector(state, { deviceCategoryId })?.short_code,
  );
  // Returns a string instead of an object or array. The selector builds a new array on each run,
  // but equal strings don't cause another render.
  const modelNumber = useAppSelector((state) => getOwnedModel(state, deviceCategoryId));
  const [isPromotionOff, setPromotionOff] = useStorageBoolean('dontShow.thermometerPresetsToafPromo');
  const { connect } = useSliceActions('Device');
  // A category with an unknown short code has no card. The 'SO' card also disappears once the
  // promotion is turned off, but only for users who own no such appliance; owners still need it to
  // select their device.
  if (!isShortCode(shortCode) || (shortCode === 'SO' && !modelNumber && isPromotionOff)) return null;
  const category = DeviceShortCodeCategoryMap[shortCode];
  const picture = DeviceCategoryInfo[category]?.picture;

  // Reports the device before the node, so that the parent already has the device when the
  // selection of the node arrives. A missing id is reported as an empty string.
  function choose(deviceId = '') {
    onDeviceSelected(deviceId);
    onSelect(node);
  }
  // Skips the drawer only if there is a single available device and no warning to show. With
  // howMany = 1 and one such device, it is chosen at once; with howMany = 2, the drawer opens even
  // for that one device, because the warning appears there.
  function selectAppliance() {
    // Reads the state at the moment of the press. The card thus uses current connectivity without
    // rendering again whenever a device connects or disconnects.
    const { getSingleAvailableDeviceId } = getConnectivity(getStore().getState(), modelNumber);
    // Warn a user who wants to cook several pieces: an oven can only use one probe.
    const showProbeLimitWarning = howMany > 1;
    const deviceId = getSingleAvailableDeviceId();
    if (deviceId && !showProbeLimitWarning) return choose(deviceId);
    modalPortal.show('SelectDeviceDrawer', {
      modelNumber,
      allowSelectingDisconnected: true,
      showProbeLimitWarning,
      // The node is selected only in this callback, so closing the drawer without a choice leaves
      // the user at the same level.
      onDeviceSelected: ({ device_id }) => choose(device_id),
    });
  }
  function promote() {
    modalPortal.show('InfoDrawer', {
      heroIcon: picture,
      heroType: 'image',
      title: t('cookWithTheAppliance', { shortCode }),
      bodyText: shortCode === 'SO' ? t('promotionDrawerBody', { context: shortCode }) : '',
      hasCheck: true,
      // Saves the choice in storage. For 'SO' this also makes the card return null from the next
      // render on.
      onChecked: () => setPromotionOff(true),
      buttons: [
        {
          children: t('shopButton'),
          variant: 'primary',
          textTransform: 'none',
          closeOnPress: true,
          onPress: () => void openLink(getDevicePageByCategory(category)),
        },
        {
          children: t('registerAppliance', { shortCode }),
          variant: 'transparent',
          textTransform: 'none',
          closeOnPress: true,
          onPress: () => void connect({ deviceCategory: category }),
        },
      ],
    });
  }
  // The overline and the press handler depend on the same modelNumber, so the text agrees with
  // what a press does.
  return (
    <SelectionCard
      image={picture}
      overline={t(modelNumber ? 'applianceOverline1' : 'applianceOverline2')}
      title={t('applianceCardTitle', { shortCode })}
      rightIcon={{ name: 'forward' }}
      onPress={modelNumber ? selectAppliance : promote}
    />
  );
});
