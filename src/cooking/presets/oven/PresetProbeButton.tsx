/*
 * Renders a button without a title, whose state is told by two pictures on its right: a status
 * picture, and beside it either the chosen probe's own icon or an icon for adding one. Nothing is
 * stored here. The parent decides through the props which probe is selected and what a press does,
 * and the accessibility label puts the state into words.
 */
import { View } from 'react-native';
import { getProbeIcon } from '@/base/catalogue/probes';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import type { ProbeRecord } from '@/state/device/types';
import { Animation } from '@/ui/design/controls/animation/Animation';
import { BadgedIcon } from '@/ui/design/controls/FallbackIcon';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ButtonRectangular } from '@/ui/shared/buttons/ButtonRectangular';

interface Props {
  selectedProbe: ProbeRecord | undefined;
  /** Whether the oven has found a probe that can be used. */
  hasDetected: boolean;
  /** Whether the preset needs a probe. */
  isRequired: boolean;
  disabled: boolean;
  onPress: () => void;
}

/** Shows the probe that ends the cook. A press lets the user choose one. */
export function PresetProbeButton({ selectedProbe, hasDetected, isRequired, disabled, onPress }: Props) {
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();

  // The order of the checks matters. A selected probe wins over detected ones, so the animation
  // gives way to a still icon once a choice is made. The badge for a required probe can appear
  // only if no probe is selected and none was detected.
  function getStatus() {
    if (selectedProbe) return <Icon name="thermometer" color="surfaceAccent" />;
    if (hasDetected) return <Animation name="liveProbe" style={styles.live} />;
    return <BadgedIcon name="thermometer" color="surfaceNeutral" hasBadge={isRequired} />;
  }
  // `as const` keeps the icon and colour names as literals.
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
        selectedProbe
          ? [getAccessibleName('probe'), selectedProbe.name].filter(Boolean).join(', ')
          : getAccessibleName('selectProbe')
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
