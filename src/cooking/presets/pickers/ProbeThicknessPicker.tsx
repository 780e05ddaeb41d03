import { useState } from 'react';
import { getMiddleIndex } from '@/cooking/setup/DonenessPicker';
import { ProbeThicknessCard } from '@/ui/shared/results/ProbeThicknessCard';
import { getSliderOption } from '../measuredOption';
import { PickerFrame, type PresetPickerProps } from './PickerFrame';

/** Lets the user choose the thickness of a food by comparing it with the probe. */
export function ProbeThicknessPicker({ presetOptions, onSelectPreset }: PresetPickerProps) {
  const [index, setIndex] = useState(getMiddleIndex(presetOptions));
  return (
    <PickerFrame onNext={() => onSelectPreset(presetOptions[index]?.path ?? '')}>
      <ProbeThicknessCard
        thicknessOptions={presetOptions.map((node) => ({
          ...getSliderOption({ node }),
          thickness: node.data?.measurement?.value[0] ?? 0,
        }))}
        selectedIndex={index}
        onSelect={setIndex}
      />
    </PickerFrame>
  );
}
