/*
 * Shows the two limits of a temperature range side by side, each as an arrow and a temperature
 * converted for display.
 */
import { View } from 'react-native';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { Icon } from '@/ui/design/controls/Icon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { RangeSelectorModalValue } from '@/ui/shared/selectors/validators';

/** Lowest and highest temperature around the food, in °F. The user gets an alert outside this range. */
export function AmbientRange({ bottom, top }: RangeSelectorModalValue) {
  const { toDisplayValue } = useTemperatureConverter();
  const styles = useStyles();
  // The icon names also serve as React keys, so they must differ. `as const` keeps them as literal
  // types instead of plain strings.
  const sides = [
    { icon: 'arrowDown', temperature: bottom },
    { icon: 'arrowUp', temperature: top },
  ] as const;
  // A limit that is 0 or not set is left out together with its arrow. With `bottom` 0 and `top`
  // 275, just the upward arrow and the converted 275 appear.
  return (
    <View style={styles.sides}>
      {sides.map(({ icon, temperature }) =>
        temperature ? (
          <View key={icon} style={styles.side}>
            <Icon name={icon} size={16} color="surfaceDestructiveSecondary" />
            <Typography variant="title3" mode="medium">
              {`${toDisplayValue(temperature)}°`}
            </Typography>
          </View>
        ) : null,
      )}
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  sides: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.s },
  side: { flexDirection: 'row', alignItems: 'center' },
}));
