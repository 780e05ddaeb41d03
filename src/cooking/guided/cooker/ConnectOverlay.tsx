import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { DEVICE_CATEGORY_NAME, thermometerTypes } from '@/base/catalogue/appliances';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { probeNumberSelector } from '@/state/device/probeSelectors';
import { deviceNameSelector, isBtConnectedSelector, isWifiRequiredSelector } from '@/state/device/selectors';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  firstRecipeDeviceTypeSelector,
  foregroundRecipeIdSelector,
  subDeviceIdSelector,
} from '@/state/guidedCooking/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import type { RootState } from '@/state/slices';
import { useSpokenMessage } from '@/ui/design/controls/useSpokenMessage';
import { useTitleGrowth } from '@/ui/design/controls/useTitleGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

/** Whether nothing reaches the recipe's appliance; nothing to say without one. */
function isLostSelector(state: RootState): boolean | undefined {
  const deviceId = currentDeviceIdSelector(state, { recipeId: foregroundRecipeIdSelector(state) });
  if (!deviceId) return undefined;
  const isOffline = !isInternetReachableSelector(state);
  const hasBluetooth =
    !isWifiRequiredSelector(state, { deviceId }) && isBtConnectedSelector(state, { deviceId });
  return isOffline && !hasBluetooth;
}

function nameSelector(state: RootState): [title: string, name: string] {
  const recipeId = foregroundRecipeIdSelector(state);
  if (thermometerTypes.includes(firstRecipeDeviceTypeSelector(state, { recipeId }) ?? '')) {
    const probeAddress = subDeviceIdSelector(state, { recipeId });
    const number = probeNumberSelector(state, { probeAddress }) ?? '';
    return [`PROBE ${number}`, `Probe ${number}`];
  }
  const deviceId = currentDeviceIdSelector(state, { recipeId });
  const name = deviceNameSelector(state, { deviceId }) || DEVICE_CATEGORY_NAME.SC;
  return [DEVICE_CATEGORY_NAME.SC.toUpperCase(), name];
}

/** Lies over the page while the recipe's appliance can't be reached. */
export function ConnectOverlay() {
  const styles = useStyles();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const isLost = useAppSelector(isLostSelector);
  const title = `${useAppSelector((state) => nameSelector(state)[0])}\nCONNECTION\nLOST`;
  const titleGrowth = useTitleGrowth(title);
  const name = useAppSelector((state) => nameSelector(state)[1]);
  const text = `Connection with ${name}\nwas lost. Try reconnecting\nto continue.`;
  const [isOpen, setOpen] = useState(false);
  // Without an appliance it stays as it is.
  if (isLost !== undefined && isLost !== isOpen) setOpen(isLost);
  useEffect(() => {
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.ConnectOverlayOpen, value: isOpen });
  }, [isOpen, updateTopLevelValueByKey]);

  useSpokenMessage(isOpen ? text : undefined);
  if (!isOpen) return null;
  return (
    <View collapsable={false} role="alert" aria-live="assertive" style={styles.overlay}>
      <Typography variant="largeTitle" maxFontSizeMultiplier={titleGrowth} style={styles.title}>
        {title}
      </Typography>
      <Typography variant="title3">{text}</Typography>
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing, safeAreaInsets }) => ({
  overlay: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    paddingTop: safeAreaInsets.top,
    paddingHorizontal: spacing.m,
    gap: spacing.sm,
    // The page shines through, in the theme's own shade.
    backgroundColor: `${colors.bgMain}e6`,
  },
  title: { marginTop: spacing.xl + spacing.xl, color: colors.primary },
}));
