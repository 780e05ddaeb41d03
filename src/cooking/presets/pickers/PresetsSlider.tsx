import { useMemo, useState } from 'react';
import { View } from 'react-native';
import { newResizedImageUrl } from '@/cloud/graphql/media/images';
import { getMiddleIndex } from '@/cooking/setup/DonenessPicker';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { measurementPreferenceSelector } from '@/state/app/selectors';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import Slider from '@/ui/shared/slider/Slider';
import { SliderArea } from '@/ui/shared/slider/SliderArea';
import { getOtherUnit, getSliderOption } from '../measuredOption';
import type { PresetsDeviceEnum } from '../presetsDevice';
import { useSectionTitle } from '../useSectionTitle';
import { PickerFrame, type PresetPickerProps, ProbeRequiredNote } from './PickerFrame';

/** Lets the user choose an amount, weight or thickness with a slider. */
export function PresetsSlider({
  presetOptions,
  presetsDeviceType,
  onSelectPreset,
}: PresetPickerProps & { presetsDeviceType: PresetsDeviceEnum }) {
  const title = useSectionTitle(presetOptions);
  const styles = useStyles();
  const { setMeasurementPreference } = useSliceActions('App');
  const measurementPreference = useAppSelector(measurementPreferenceSelector);
  const [index, setIndex] = useState(getMiddleIndex(presetOptions));
  const options = useMemo(
    () => presetOptions.map((node) => getSliderOption({ node, measurementPreference })),
    [presetOptions, measurementPreference],
  );
  const node = presetOptions[index];
  const { text, subText } = options[index] ?? {};
  const { image, description } = node?.data ?? {};

  function toggleUnit() {
    const preference = getOtherUnit(presetOptions[0], measurementPreference);
    if (preference) setMeasurementPreference(preference);
  }

  return (
    <PickerFrame onNext={() => onSelectPreset(node?.path ?? '')}>
      <Typography role="heading" variant="title2" textAlign="center">
        {title}
      </Typography>
      <View style={styles.choice}>
        {image ? (
          <StyledImage
            source={{ uri: newResizedImageUrl({ imageUrl: image }) }}
            resizeMode="contain"
            style={styles.image}
          />
        ) : null}
        <Typography variant={image ? 'largeTitle' : 'largeNumber'} mode="bold" textAlign="center">
          {text}
        </Typography>
        {subText ? (
          <PressableOpacity onPress={toggleUnit} hitSlop={HIT_SLOP}>
            <Typography color="textAccent" textAlign="center">
              {subText}
            </Typography>
          </PressableOpacity>
        ) : null}
      </View>
      {options.length > 1 && (
        <SliderArea style={styles.slider}>
          <Slider
            snapPoints={options.length}
            snapPointsText={options}
            selectedIndex={index}
            onIndexChange={setIndex}
            accessibilityLabel={title}
          />
        </SliderArea>
      )}
      {description ? (
        <Typography color="textSecondary" textAlign="center">
          {description}
        </Typography>
      ) : null}
      <ProbeRequiredNote node={node} presetsDeviceType={presetsDeviceType} />
    </PickerFrame>
  );
}

const useStyles = makeStyles(({ deviceInfo, dimensions, spacing }) => ({
  choice: { alignItems: 'center', justifyContent: 'center', gap: spacing.s, minHeight: 120 },
  image: { width: dimensions.scaledWidth(240), height: dimensions.scaledWidth(140) },
  slider: { alignSelf: 'center', width: deviceInfo.isTablet ? '90%' : '100%' },
}));
