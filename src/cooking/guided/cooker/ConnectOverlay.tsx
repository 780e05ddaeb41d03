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
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { useMaxTitleScale } from '@/ui/design/controls/useMaxTitleScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

/** Whether the recipe's appliance can't be reached. Undefined without an appliance. */
function isUnreachableSelector(state: RootState): boolean | undefined {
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

/** Covers the page while the recipe's appliance can't be reached. */
export function ConnectOverlay() {
  const styles = useStyles();
  const { updateTopLevelValueByKey } = useSliceActions('GuidedCooking');
  const isUnreachable = useAppSelector(isUnreachableSelector);
  const title = `${useAppSelector((state) => nameSelector(state)[0])}\nCONNECTION\nLOST`;
  const titleGrowth = useMaxTitleScale(title);
  const name = useAppSelector((state) => nameSelector(state)[1]);
  const text = `Connection with ${name}\nwas lost. Try reconnecting\nto continue.`;
  const [isOpen, setOpen] = useState(false);
  // Open or close the overlay when the connection changes. Without an appliance the overlay stays as it is.
  if (isUnreachable !== undefined && isUnreachable !== isOpen) setOpen(isUnreachable);
  useEffect(() => {
    updateTopLevelValueByKey({ key: UpdateTopLevelKeys.ConnectOverlayOpen, value: isOpen });
  }, [isOpen, updateTopLevelValueByKey]);

  useAnnounceMessage(isOpen ? text : undefined);
  if (!isOpen) return null;
  return (
    <View collapsable={false} role="alert" aria-live="assertive" style={styles.overlay}>
      <Typography variant="h1" maxFontSizeMultiplier={titleGrowth} style={styles.title}>
        {title}
      </Typography>
      <Typography variant="subhead1">{text}</Typography>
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
    paddingHorizontal: spacing.sm,
    gap: spacing.sm,
    // Slightly transparent, so that the page stays visible.
    backgroundColor: `${colors.bgMain}e6`,
  },
  title: { marginTop: spacing.xl, color: colors.primary },
}));
