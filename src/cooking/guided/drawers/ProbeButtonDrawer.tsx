/*
 * Opens a status drawer on request from the store and shows which hub and probe the foreground
 * recipe is using. The drawer takes no props: its content starts from the recipe's id, derives the
 * ids of the hub and the probe from it, and looks up names and batteries by those. Whether it is
 * open is local state, set by the request and cleared when the drawer closes.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { getBatteryIcon } from '@/base/catalogue/probes';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { probeNameSelector } from '@/state/device/probeSelectors';
import { deviceNameSelector } from '@/state/device/selectors';
import { UpdateTopLevelKeys } from '@/state/guidedCooking/model';
import {
  currentDeviceIdSelector,
  foregroundRecipeIdSelector,
  subDeviceIdSelector,
} from '@/state/guidedCooking/selectors';
import {
  hubBatteryLevelSelector,
  hubBatteryStatusSelector,
} from '@/state/guidedCooking/thermometerSelectors';
import { Icon } from '@/ui/design/controls/Icon';
import { DeprecatedDrawer } from '@/ui/design/legacy/drawer/DeprecatedDrawer';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Header } from '@/ui/shared/screen/Header';
import { usePageRequest } from './usePageRequest';

/** Shows the hub and the probe that the recipe uses. */
export function ProbeButtonDrawer() {
  const [isOpen, setOpen] = useState(false);
  // The value of the request is ignored, since a request can only open the drawer. `onClosed` must
  // reset the state, or the next request would set `true` again and change nothing.
  usePageRequest(UpdateTopLevelKeys.ProbeButtonDrawerUpdateRequest, () => setOpen(true));
  return (
    <DeprecatedDrawer
      isOpen={isOpen}
      title="THERMOMETER STATUS"
      size="small"
      noScrollView={true}
      onClosed={() => setOpen(false)}
    >
      <HubAndProbe />
    </DeprecatedDrawer>
  );
}

/**
 * Both ids depend on the recipe in the foreground, so the content switches to another hub and
 * probe when that recipe changes.
 */
function HubAndProbe() {
  const recipeId = useAppSelector(foregroundRecipeIdSelector);
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const name = useAppSelector((state) => deviceNameSelector(state, { deviceId }));
  // A hub without a known level is drawn as if its battery were at 0.
  const batteryLevel = useAppSelector((state) => hubBatteryLevelSelector(state, { deviceId })) ?? 0;
  // Any truthy status counts as charging; a missing one doesn't.
  const charging = useAppSelector((state) => !!hubBatteryStatusSelector(state, { deviceId }));
  const probeAddress = useAppSelector((state) => subDeviceIdSelector(state, { recipeId }));
  return (
    <>
      <Header
        type="secondary"
        title={name}
        actionElement={<Icon {...getBatteryIcon({ batteryLevel, charging })} size={16} />}
      />
      <ProbeLabel probeAddress={probeAddress} />
    </>
  );
}

/**
 * Used as a minimum, so the row can still grow with larger texts.
 */
const COLLAPSED_PROBE_CARD_HEIGHT = 88;

/**
 * Name and icons are looked up by the same address, so they belong to the same probe. "SELECTED"
 * is fixed text, because the row shows just the probe assigned to the recipe.
 */
function ProbeLabel({ probeAddress }: { probeAddress: string }) {
  const styles = useStyles();
  const { probeIcon, batteryIcon } = useProbeAssets(probeAddress);
  const name = useAppSelector((state) => probeNameSelector(state, { probeAddress }));
  return (
    <View style={styles.probe}>
      <Icon {...probeIcon} size={24} />
      <View style={styles.texts}>
        <Typography variant="body2">{name}</Typography>
        <View style={styles.status}>
          <Typography variant="overline" color="primary">
            SELECTED
          </Typography>
          <Icon {...batteryIcon} size={16} />
        </View>
      </View>
    </View>
  );
}

/**
 * `flex: 1` gives the texts the width that the probe's icon leaves free.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  probe: {
    minHeight: COLLAPSED_PROBE_CARD_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.m,
    backgroundColor: colors.bgContent,
  },
  texts: { flex: 1, gap: spacing.s },
  status: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
}));
