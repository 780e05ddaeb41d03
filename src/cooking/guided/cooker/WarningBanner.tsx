/*
 * Shows at most one warning, derived on each render from the network type and from the state of
 * the recipe's probe. Nothing is stored, so the banner goes away by itself when the cause does.
 * The connection takes precedence: on a cellular network with a weak probe, the user reads about
 * the internet, and the probe's warning follows once the network type changes.
 */
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useAppSelector } from '@/state/access/hooks';
import { currentDeviceIdSelector, subDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { netInfoTypeSelector } from '@/state/network/selectors';
import { operatingWarningByProbeAddressSelector } from '@/state/process/selectors';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { SpokenStatus } from '@/ui/shared/SpokenStatus';
import { useStepSelector } from '../shared/useForegroundStep';

const ICON_SIZE = 24;

/** Warning above the toolbar: slow internet, or a probe with a weak signal. */
export function WarningBanner() {
  const styles = useStyles();
  const getAccessibleName = useAccessibilityNames();
  const deviceId = useStepSelector(currentDeviceIdSelector);
  const probeAddress = useStepSelector(subDeviceIdSelector);
  const isCellular = useAppSelector((state) => netInfoTypeSelector(state) === 'cellular');
  // Without a linked probe the lookup is skipped and the signal doesn't count as weak.
  const isWeak = useAppSelector(
    (state) =>
      !!probeAddress &&
      operatingWarningByProbeAddressSelector(state, { probeAddress }) === OPERATING_WARNING.LOW_PROBE_RSSI,
  );
  if (!isCellular && !isWeak) return null;
  // Opens the probe drawer directly at its connectivity view. The button for it is rendered only
  // with the probe's text, so `probeAddress` is set whenever it can be pressed.
  const help = () =>
    modalPortal.show('ProbeActionsDrawer', { deviceId, probeAddress, initialView: 'ProbeConnectivity' });
  const text = isCellular ? 'Slow internet connection' : 'Weak signal. Keep hub close';
  return (
    <SpokenStatus text={text} style={styles.banner}>
      <Typography variant="subhead1" color="textDestructiveSecondary" style={styles.text}>
        {text}
      </Typography>
      {!isCellular && (
        <PressableOpacity
          aria-label={getAccessibleName('probeConnection')}
          hitSlop={getHitSlop(ICON_SIZE)}
          onPress={help}
        >
          <Icon name="infoSquare" size={ICON_SIZE} color="warning" />
        </PressableOpacity>
      )}
    </SpokenStatus>
  );
}

/**
 * `cc` is appended as the alpha part of a hex colour: 204 of 255, or 80% opaque. This needs
 * `bgMain` to be a six-digit hex value; a name or an `rgb()` value would give an invalid colour.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.s,
    paddingHorizontal: spacing.sm,
    backgroundColor: `${colors.bgMain}cc`,
  },
  text: { flex: 1 },
}));
