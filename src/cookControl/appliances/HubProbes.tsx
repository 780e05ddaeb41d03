import { memo } from 'react';
import { View } from 'react-native';
import { CardErrorBoundary } from '@/cookControl/CardErrorBoundary';
import { ProbeDisplayCardContainer } from '@/cookControl/probeCard/ProbeDisplayCardContainer';
import { isProbeUnchanged } from '@/cookControl/probeCard/useProbeCook';
import { isCookUnchanged } from '@/cooking/thermometer/state/cookFacts';
import { useAppSelector } from '@/state/access/hooks';
import { probeSelector } from '@/state/device/probeSelectors';
import { getProbeSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { DEFAULT_MIN_WIDTH } from '@/ui/design/tokens/screenClass';
import { PauseWhenOffscreen } from '@/ui/shared/PauseWhenOffscreen';
import type { ProbePlace } from './hubSummary';

interface Props {
  deviceId: string;
  isBluetoothAvailable: boolean;
}

/** Cards of the hub's probes: wide ones, and narrow ones side by side. */
export function HubProbes({ places, ...hub }: Props & { places: readonly ProbePlace[] }) {
  const isNarrow = useTheme().dimensions.deviceWidth < DEFAULT_MIN_WIDTH;
  const hasLargeTexts = useHasLargeTexts();
  const styles = useStyles({ isStacked: isNarrow || hasLargeTexts });
  return (
    // All rows are one list, so that a card isn't mounted again when it changes its row or width.
    <View style={styles.rows}>
      {places.map(({ address, variant }) => (
        <PauseWhenOffscreen key={address} style={variant === 'full' ? styles.full : styles.compact}>
          <CardErrorBoundary>
            <ProbeCard {...hub} address={address} variant={variant} />
          </CardErrorBoundary>
        </PauseWhenOffscreen>
      ))}
    </View>
  );
}

/** Card of one probe. Selects the probe's data itself, so that a reading re-renders only this card. */
const ProbeCard = memo(function ProbeCard({ address, variant, ...hub }: Props & ProbePlace) {
  const probe = useAppSelector((state) => probeSelector(state, { probeAddress: address }), isProbeUnchanged);
  const session = useAppSelector(
    (state) => getProbeSession(uniqueProcessesSelector(state), address),
    isCookUnchanged,
  );
  if (!probe) return null;
  return <ProbeDisplayCardContainer {...hub} probe={probe} variant={variant} session={session} />;
});

const useStyles = makeStyles(({ spacing }, { isStacked }: { isStacked: boolean }) => ({
  rows: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.s },
  full: { flexBasis: '100%' },
  // With a basis of 40%, two cards fit in a row, and each grows to half of its width. That is just enough for the word
  // "Disconnected".
  compact: { flexBasis: isStacked ? '100%' : '40%', flexGrow: 1, minWidth: 0 },
}));
