import { useState } from 'react';
import { DonenessPicker, getMiddleIndex, toDonenessOption } from '@/cooking/setup/DonenessPicker';
import { useTranslation } from '@/i18n/useTranslation';
import type { PresetsDeviceEnum } from '../presetsDevice';
import { PickerFrame, type PresetPickerProps, ProbeRequiredNote } from './PickerFrame';

/** Lets the user choose the doneness of a food for the oven. */
export function DonenessSelection({
  presetOptions,
  presetsDeviceType,
  onSelectPreset,
}: PresetPickerProps & { presetsDeviceType: PresetsDeviceEnum }) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const [index, setIndex] = useState(getMiddleIndex(presetOptions));
  const node = presetOptions[index];
  return (
    <PickerFrame onNext={() => onSelectPreset(node?.path ?? '')}>
      <DonenessPicker
        donenessOptions={presetOptions.map(toDonenessOption)}
        selectedDonenessIndex={index}
        onChangeDoneness={setIndex}
        accessibilityLabel={t('donenessTitle')}
      />
      <ProbeRequiredNote node={node} presetsDeviceType={presetsDeviceType} />
    </PickerFrame>
  );
}
