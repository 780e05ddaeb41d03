import { memo, useState } from 'react';
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

/** Thickness that each row of the gauge stands for, in inches, from top to bottom. */
const rows = [2.5, 2, 1.5, 1, 0.5];

interface ThicknessOption {
  /** Must be the value of one of the gauge's rows. Other options aren't shown. */
  thickness: number;
  text: string;
  subText?: string;
}

interface ProbeThicknessCardProps {
  thicknessOptions: readonly ThicknessOption[];
  selectedIndex?: number;
  onSelect: (index: number) => void;
}

/** Lets the user select the thickness of the food. A picture of the probe beside the rows serves as a gauge. */
export const ProbeThicknessCard = memo(function ProbeThicknessCard({
  thicknessOptions,
  selectedIndex = -1,
  onSelect,
}: ProbeThicknessCardProps) {
  const styles = useStyles({ hasLargeText: useTextScale() > 1 });
  const [height, setHeight] = useState(PICTURE.height);
  const selected = thicknessOptions[selectedIndex]?.thickness;
  return (
    <View
      role="radiogroup"
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      style={styles.card}
    >
      {rows.map((thickness) => {
        const index = thicknessOptions.findIndex((option) => option.thickness === thickness);
        const isFilled = selected !== undefined && thickness <= selected;
        const style = [styles.row, isFilled && styles.filled];
        const option = thicknessOptions[index];
        if (!option) return <View key={thickness} style={[style, !isFilled && styles.empty]} />;

        const select = () => onSelect(index);
        return (
          <PressableOpacity
            key={thickness}
            role="radio"
            aria-checked={thickness === selected}
            activeOpacity={1}
            onPress={select}
            style={style}
          >
            <View style={styles.label}>
              <Typography variant="title3" color="textPrimary" textAlign="right">
                {option.text}
              </Typography>
              {option.subText ? (
                <Typography
                  variant="subheadline"
                  // Use a darker text on a filled row, because grey is hard to read on its green.
                  color={isFilled ? 'textPrimary' : 'textSecondary'}
                  textAlign="right"
                >
                  {option.subText}
                </Typography>
              ) : null}
            </View>
          </PressableOpacity>
        );
      })}
      <View style={[styles.probe, { transform: [{ scaleY: height / PICTURE.height }] }]}>
        <StyledImage source={imageAssets.probes.probeMeasurementView} {...PICTURE} />
      </View>
    </View>
  );
});

/**
 * Size of the picture, whose marks match rows of 80 points. For higher rows, the view around the picture is stretched,
 * because vector pictures keep their proportions.
 */
const PICTURE = { width: 45, height: 404 };

const useStyles = makeStyles(
  ({ colors, dimensions, spacing }, { hasLargeText }: { hasLargeText: boolean }) => {
    const probeLeft = dimensions.scaledWidth(60);
    return {
      card: { width: '100%', gap: 1, borderRadius: spacing.m, overflow: 'hidden' },
      row: {
        // Limit the height, so that all rows fit on the screen, even on a tablet in landscape format.
        minHeight: Math.min(dimensions.scaledHeight(80), 0.13 * dimensions.deviceHeight),
        justifyContent: 'center',
        paddingLeft: probeLeft + PICTURE.width - 5,
        backgroundColor: colors.surfaceTertiaryCard,
      },
      filled: { backgroundColor: colors.surfaceAccentOpacity50 },
      empty: { opacity: 0.5 },
      // Make the label so wide that it fits on one line if possible. A row with two lines wouldn't match its mark on
      // the probe.
      label: { width: hasLargeText ? '90%' : '60%' },
      probe: {
        position: 'absolute',
        top: 0,
        left: probeLeft,
        transformOrigin: 'top',
        pointerEvents: 'none',
      },
    };
  },
);
