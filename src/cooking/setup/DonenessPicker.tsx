import { memo } from 'react';
import { View } from 'react-native';
import { newResizedImageUrl } from '@/cloud/graphql/media/images';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { Picker } from '@/ui/shared/pickers/Picker';
import { DonenessTags } from './DonenessTags';

export interface DonenessOption {
  name: string;
  /** In °F. */
  temp: number;
  /** Its address. */
  image?: string;
  isChefsPick?: boolean;
  isUsdaApproved?: boolean;
}

interface Props {
  donenessOptions: readonly DonenessOption[];
  selectedDonenessIndex: number;
  onChangeDoneness: (index: number) => void;
  accessibilityLabel: string;
}

const WHEEL_WIDTH = 240;

/** How well done a food shall be: each level with its picture and its temperature. */
export const DonenessPicker = memo(function DonenessPicker({
  donenessOptions,
  selectedDonenessIndex,
  onChangeDoneness,
  accessibilityLabel,
}: Props) {
  const { breakpoints } = useTheme();
  const { toDisplayValue } = useTemperatureConverter();
  const styles = useStyles();
  const { image, temp = 0, isChefsPick, isUsdaApproved } = donenessOptions[selectedDonenessIndex] ?? {};
  return (
    <View style={styles.picker}>
      {image ? (
        <StyledImage
          source={{ uri: newResizedImageUrl({ imageUrl: image }) }}
          resizeMode="contain"
          transition={400}
          style={styles.image}
        />
      ) : null}
      <Typography
        variant={breakpoints.selectBreakpointValue({ base: 'largeTitle', md: 'largeNumber' })}
        mode="medium"
      >
        {`${toDisplayValue(temp)}°`}
      </Typography>
      <DonenessTags isUsdaApproved={isUsdaApproved} isChefsPick={isChefsPick} />
      <Picker
        items={donenessOptions.map(({ name }) => name)}
        selectedIndex={selectedDonenessIndex}
        onValueChange={onChangeDoneness}
        pickerWidth={WHEEL_WIDTH}
        accessibilityLabel={accessibilityLabel}
      />
    </View>
  );
});

const useStyles = makeStyles(({ dimensions, spacing, breakpoints }) => ({
  picker: { alignItems: 'center', gap: spacing.s },
  image: {
    width: dimensions.scaledWidth(275),
    height: breakpoints.selectBreakpointValue({ base: 80, md: 100 }),
  },
}));
