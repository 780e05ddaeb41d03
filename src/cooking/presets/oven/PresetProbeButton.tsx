import { View } from 'react-native';
import { getProbeIcon } from '@/base/catalogue/probes';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import type { ProbeRecord } from '@/state/device/types';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { BadgedIcon } from '@/ui/design/controls/FallbackIcon';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ButtonRectangular } from '@/ui/shared/buttons/ButtonRectangular';

interface Props {
  selectedProbe: ProbeRecord | undefined;
  /** Whether the oven hears one that can be used. */
  hasDetected: boolean;
  /** Whether the preset can't be cooked without one. */
  isRequired: boolean;
  disabled: boolean;
  onPress: () => void;
}

/** Shows the probe that ends the cook, or leads to choosing one. */
export function PresetProbeButton({ selectedProbe, hasDetected, isRequired, disabled, onPress }: Props) {
  const speak = useSpokenNames();
  const styles = useStyles();

  function getStatus() {
    if (selectedProbe) return <Icon name="thermometer" color="surfaceAccent" />;
    if (hasDetected) return <Animation name="liveProbe" style={styles.live} />;
    return <BadgedIcon name="thermometer" color="surfaceNeutral" hasBadge={isRequired} />;
  }
  const icon = selectedProbe
    ? getProbeIcon({
        probeNumber: selectedProbe.number,
        modelVariant: selectedProbe.model_variant,
        decalType: selectedProbe.appearance?.attributes?.decal_type,
      })
    : ({ name: 'addCircle', color: hasDetected ? 'surfaceAccent' : 'surfaceSecondary' } as const);
  return (
    <ButtonRectangular
      variant={selectedProbe ? 'primaryHighlighted' : 'default'}
      disabled={disabled}
      accessibilityLabel={
        selectedProbe ? [speak('probe'), selectedProbe.name].filter(Boolean).join(', ') : speak('selectProbe')
      }
      onPress={onPress}
      rightComponent={
        <View style={styles.pictures}>
          {getStatus()}
          <Icon {...icon} />
        </View>
      }
    />
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  pictures: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  live: { width: 28, height: 28 },
}));
