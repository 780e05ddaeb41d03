import { useFocusEffect } from '@react-navigation/native';
import { memo, useCallback, useEffect, useEffectEvent, useRef } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { dialogs } from '@/ui/shared/modal/dialogs';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { getFirstCategoryId, useDeviceToggleCategories } from './deviceCategories';

const ICON_SIZE = 24;
const FIRST_CHOICE_AFTER_MS = 500;

/** Shows for which appliance the Recipes tab lists recipes, and lets the user choose another one. */
export const DeviceToggle = memo(function DeviceToggle() {
  const { currentDeviceCategory, currentDeviceCategoryId, deviceCategories } = useDeviceToggleCategories();
  const { setCurrentDeviceCategoryId, setMustAskForCategory } = useSliceActions('RecipesHome');
  const chooserId = useRef('');
  const openChooser = useCallback(() => {
    setMustAskForCategory(false);
    chooserId.current = modalPortal.show('DeviceToggleModal').modalID;
  }, [setMustAskForCategory]);

  const chooseFirst = useEffectEvent(() => {
    if (currentDeviceCategoryId) return;
    const devices = uniqueDevicesSelector(getStore().getState());
    setCurrentDeviceCategoryId(getFirstCategoryId(deviceCategories, devices));
    setMustAskForCategory(true);
  });
  useEffect(() => chooseFirst(), []);

  // Ask for an appliance only while this button is visible. During a search or on another tab, the question has to
  // wait.
  const mustAskForCategory = useAppSelector(({ RecipesHome }) => RecipesHome.mustAskForCategory);
  useFocusEffect(
    useCallback(() => {
      if (!mustAskForCategory) return;
      const timer = setTimeout(openChooser, FIRST_CHOICE_AFTER_MS);
      return () => clearTimeout(timer);
    }, [mustAskForCategory, openChooser]),
  );

  // Close the dialog when the user leaves the tab. It may open late, because its code has to load first.
  useFocusEffect(useCallback(() => () => dialogs.hide(chooserId.current), []));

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
