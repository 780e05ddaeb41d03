/*
 * Turns one custom preset into a list card with its name, its resized icon from the preset icon
 * host and a subtitle built from its cooking steps. The converter from the hook is handed to
 * getCustomPresetDescription, which falls back to plain °F without it.
 */
import { PRESET_ICON_BASE_URL } from '@/base/mediaHosts';
import { resizeIcon } from '@/cloud/graphql/media/images';
import { useTemperatureConverter } from '@/state/device/probeHooks';
import type { IconProps } from '@/ui/design/controls/Icon';
import { ListCard, ListCardPresets } from '@/ui/design/controls/listCard/ListCard';
import { type CustomPreset, getCustomPresetDescription } from './customPresetData';

interface Props {
  preset: CustomPreset;
  /** Icon for pinned presets. */
  pin: IconProps;
}

export function CustomPresetCard({
  preset: { name, icon, is_pined: isPinned, cooking_data: steps },
  pin,
}: Props) {
  // Only the one-step description contains a temperature, so a preset with two steps never calls
  // this converter.
  const { toDisplayValue } = useTemperatureConverter();
  return (
    <ListCard
      title={name}
      image={resizeIcon(`${PRESET_ICON_BASE_URL}/${icon}`)}
      subtitle={getCustomPresetDescription(steps, toDisplayValue)}
      rightIcon={ListCardPresets.Arrow}
      rightIconSecondary={isPinned ? pin : undefined}
    />
  );
}
