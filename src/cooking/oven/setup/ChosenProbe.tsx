import { useState } from 'react';
import { View } from 'react-native';
import { useProbeDescription } from '@/cooking/setup/useProbeDescription';
import { useProbeAssets } from '@/state/device/probeHooks';
import type { ProbeRecord } from '@/state/device/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { StatusCard } from '@/ui/shared/cards/StatusCard';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';

interface Props {
  probe: ProbeRecord | undefined;
  onPress: () => void;
}

/** Card with the probe that ends the cook, and a button to choose another one. Includes the space below the card. */
export function ChosenProbe({ probe, onPress }: Props) {
  const styles = useStyles();
  // Keep the content while the card closes.
  const [shown, setShown] = useState(probe);
  if (probe && probe !== shown) setShown(probe);
  const { probeIcon, batteryIcon } = useProbeAssets(shown?.address);
  const description = useProbeDescription(shown?.address);
  return (
    <CollapsibleView isOpen={!!probe}>
      {shown && (
        <View style={styles.card}>
          <StatusCard
            title={[shown.name, description].filter(Boolean).join(' • ')}
            leftIcon={probeIcon}
            titleIcon={batteryIcon}
            rightIcon={{ name: 'forward' }}
            onPress={onPress}
          />
        </View>
      )}
    </CollapsibleView>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ card: { paddingBottom: spacing.sm } }));
