/*
 * Draws a single charging nest as a column: a registration mark on top, the probe's image below
 * it, and the probe's number icon over the image. NestImage picks the image, colours and sizes
 * from the probe and the theme, and hands its remaining props to RegisterStatus, which finds the
 * probe's outcome by address and chooses the mark. Neither component keeps state, so the mark
 * follows the props on each render.
 */
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import {
  getProbeFontColor,
  getProbeIcon,
  getProbeVariantForAssets,
  isLatestGenProbe,
} from '@/base/catalogue/probes';
import type { CommandStatus } from '@/state/commandCenter/types';
import type { ProbeRecord } from '@/state/device/types';
import { Icon } from '@/ui/design/controls/Icon';
import { Spinner } from '@/ui/design/controls/Spinner';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export interface NestLook {
  isCondensed?: boolean;
  /** Outcomes of the probes' registration, keyed by the probe's address. */
  outcomes?: Readonly<Record<string, Partial<CommandStatus> | undefined>>;
  /** Whether to mark every probe as registered. */
  showProbes?: boolean;
}

interface NestProps extends NestLook {
  /** The probe in the nest. Undefined if the nest is empty. */
  probe?: ProbeRecord;
}

/** Probe variants that are black, with a coloured number. */
const plainVariants = ['TV12-PRC-01', 'TV12-PRD-01'];

/**
 * Sizes by layout. The circle is the diameter of the mark; check and cross are the icons inside it
 * and have to stay smaller than it.
 */
const markSizes = {
  condensed: { circle: 20, check: 15, cross: 8 },
  phone: { circle: 30, check: 20, cross: 12 },
  tablet: { circle: 40, check: 30, cross: 24 },
} as const;

/** One charging nest of a hub with the probe in it, seen from above. */
export function NestImage({ probe, isCondensed = false, ...status }: NestProps) {
  const { deviceInfo, dimensions } = useTheme();
  // The circle size affects only the mark, which RegisterStatus styles with its own call, so 0
  // does here.
  const styles = useStyles({ circle: 0 });
  const probeProps = {
    modelVariant: probe?.model_variant,
    probeNumber: probe?.number,
    decalType: probe?.appearance?.attributes?.decal_type,
  };
  const variant = getProbeVariantForAssets(probeProps);
  const icon = getProbeIcon(probeProps);
  // An empty nest is excluded first, because the variant is looked up even without a probe. It
  // then gets the unfilled image in the neutral colour.
  const isColored = probe !== undefined && isLatestGenProbe(variant) && !plainVariants.includes(variant);
  // The condensed height is fixed, while the other heights scale with the screen.
  const height = isCondensed ? 120 : dimensions.scaledHeight(deviceInfo.isTablet ? 200 : 120);
  const iconSize = isCondensed ? 20 : deviceInfo.isTablet ? 40 : 24;
  return (
    <View style={styles.nest}>
      <RegisterStatus probe={probe} isCondensed={isCondensed} {...status} />
      <View>
        <StyledImage
          source={isColored ? imageAssets.probeFilled : imageAssets.probe}
          color={isColored ? icon.color : 'surfaceSecondary'}
          resizeMode="contain"
          width={60}
          height={height}
          style={styles.upsideDown}
        />
        {probe && (
          <View style={styles.number}>
            <Icon
              name={icon.name}
              size={iconSize}
              color={isColored ? getProbeFontColor(variant) : icon.color}
            />
          </View>
        )}
      </View>
    </View>
  );
}

function RegisterStatus({ probe, isCondensed, outcomes = {}, showProbes }: NestProps) {
  const { colors, deviceInfo } = useTheme();
  const size = isCondensed ? 'condensed' : deviceInfo.isTablet ? 'tablet' : 'phone';
  const { circle, check, cross } = markSizes[size];
  const styles = useStyles({ circle });
  const { data, loading, error } = outcomes[probe?.address ?? ''] ?? {};
  // The order of the checks sets the priority. A probe known to be registered gets the check mark
  // even if its outcome holds an error, for example after a lost response. An empty nest never
  // gets it, not even with showProbes.
  if (probe && (showProbes || probe.registered || data)) {
    return (
      <View style={[styles.mark, styles.registered]}>
        <Icon name="checkMark" size={check} color="surfaceAccent" />
      </View>
    );
  }
  if (loading) {
    return (
      <View style={styles.mark}>
        <Spinner size={size === 'tablet' ? 'large' : 'small'} color={colors.primary} />
      </View>
    );
  }
  if (error) {
    return (
      <View style={[styles.mark, styles.failed]}>
        <Icon name="closeX" size={cross} color="textDestructionPrimary" />
      </View>
    );
  }
  // An empty mark takes up the same space as the others, so the probe doesn't move when a spinner
  // or an icon appears.
  return <View style={styles.mark} />;
}

/**
 * Half the size as the radius makes the mark round: 30 gives 15. The number lies outside the
 * rotated image, so it stays upright.
 */
const useStyles = makeStyles(({ colors, deviceInfo, spacing }, { circle }: { circle: number }) => ({
  nest: { alignItems: 'center', gap: spacing.xs },
  upsideDown: { transform: [{ rotate: '180deg' }] },
  number: { position: 'absolute', left: 0, right: 0, bottom: '18%', alignItems: 'center' },
  mark: {
    width: circle,
    height: circle,
    marginTop: deviceInfo.isTablet ? spacing.sm : spacing.xs,
    borderRadius: circle / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  registered: { borderWidth: 1, borderColor: colors.surfaceAccent },
  failed: { borderWidth: 1, borderColor: colors.textDestructionPrimary },
}));
