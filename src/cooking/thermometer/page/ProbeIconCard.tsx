/*
 * Draws a probe's icon, looked up by the probe's address, centred in a small bordered square.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useProbeAssets } from '@/state/device/probeHooks';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/**
 * Side of the square. The border is inside it, so an icon of 16 has (24 - 2 * 0.5 - 16) / 2 = 3.5
 * free on each side.
 */
const SIZE = 24;

export const ProbeIconCard = memo(function ProbeIconCard({ probeAddress }: { probeAddress: string }) {
  const { probeIcon } = useProbeAssets(probeAddress);
  return (
    <View style={useStyles().card}>
      <Icon {...probeIcon} size={16} />
    </View>
  );
});

const useStyles = makeStyles(({ colors, spacing }) => ({
  card: {
    width: SIZE,
    height: SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderWidth: 0.5,
    borderColor: colors.borderPrimary,
    borderRadius: spacing.xs,
    backgroundColor: colors.surfacePrimaryCard,
  },
}));
