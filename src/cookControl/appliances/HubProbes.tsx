import { memo } from 'react';
import { View } from 'react-native';
import { GuardedCard } from '@/cookControl/GuardedCard';
import { ProbeDisplayCardContainer } from '@/cookControl/probeCard/ProbeDisplayCardContainer';
import { isSameProbe } from '@/cookControl/probeCard/useProbeCook';
import { isSameCook } from '@/cooking/thermometer/state/cookFacts';
import { useAppSelector } from '@/state/access/hooks';
import { probeSelector } from '@/state/device/probeSelectors';
import { getProbeSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { DEFAULT_MIN_WIDTH } from '@/ui/design/tokens/screenClass';
import { RestOutOfSight } from '@/ui/shared/RestOutOfSight';
import type { ProbePlace } from './hubSummary';

interface Props {
  deviceId: string;
  isBluetoothAvailable: boolean;
}

/** The hub's probes: wide cards, and narrow ones side by side. */
export function HubProbes({ places, ...hub }: Props & { places: readonly ProbePlace[] }) {
  const isNarrow = useTheme().dimensions.deviceWidth < DEFAULT_MIN_WIDTH;
  const hasLargeTexts = useHasLargeTexts();
  const styles = useStyles({ isStacked: isNarrow || hasLargeTexts });
  return (
    // One list for all rows: a card that changes its row or its width stays the same view.
    <View style={styles.rows}>
      {places.map(({ address, variant }) => (
        <RestOutOfSight key={address} style={variant === 'full' ? styles.full : styles.compact}>
          <GuardedCard>
            <ProbeCard {...hub} address={address} variant={variant} />
          </GuardedCard>
        </RestOutOfSight>
      ))}
    </View>
  );
}

/** Follows its own probe, so that a reading draws this card alone. */
const ProbeCard = memo(function ProbeCard({ address, variant, ...hub }: Props & ProbePlace) {
  const probe = useAppSelector((state) => probeSelector(state, { probeAddress: address }), isSameProbe);
  const session = useAppSelector(
    (state) => getProbeSession(uniqueProcessesSelector(state), address),
    isSameCook,
  );
  if (!probe) return null;
  return <ProbeDisplayCardContainer {...hub} probe={probe} variant={variant} session={session} />;
});

const useStyles = makeStyles(({ spacing }, { isStacked }: { isStacked: boolean }) => ({
  rows: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.s },
  full: { flexBasis: '100%' },
  // More than a third: two fill a row, where "Disconnected" has room in half of it.
  compact: { flexBasis: isStacked ? '100%' : '40%', flexGrow: 1, minWidth: 0 },
}));
