import { memo, useEffect, useEffectEvent } from 'react';
import { useSliceActions } from '@/state/access/hooks';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useDeviceToggleCategories } from './deviceCategories';

const ICON_SIZE = 24;
const FIRST_CHOICE_AFTER_MS = 500;

const openChooser = () => modalPortal.show('DeviceToggleModal');

/** Shows which appliance the tab's recipes are for, and lets people choose another. */
export const DeviceToggle = memo(function DeviceToggle() {
  const { currentDeviceCategory, currentDeviceCategoryId, deviceCategories } = useDeviceToggleCategories();
  const { setCurrentDeviceCategoryId } = useSliceActions('RecipesHome');

  const chooseFirst = useEffectEvent(() => {
    if (currentDeviceCategoryId) return undefined;
    setCurrentDeviceCategoryId(deviceCategories[0]?.category_id);
    return setTimeout(openChooser, FIRST_CHOICE_AFTER_MS);
  });
  useEffect(() => {
    const timer = chooseFirst();
    return () => clearTimeout(timer);
  }, []);

  return (
    <PressableOpacity
      accessibilityLabel={['Appliance', currentDeviceCategory?.name].filter(Boolean).join(': ')}
      onPress={openChooser}
      activeOpacity={0.8}
      hitSlop={getHitSlop(ICON_SIZE)}
    >
      <StyledImage
        source={{ uri: currentDeviceCategory?.icon }}
        color="textPrimary"
        resizeMode="contain"
        width={ICON_SIZE}
        height={ICON_SIZE}
      />
    </PressableOpacity>
  );
});
