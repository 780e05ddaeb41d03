import { memo } from 'react';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

interface RadioButtonProps {
  isSelected?: boolean;
  disabled?: boolean;
  onPress?: () => void;
  /** Name of the option. Use the text that the option's row shows. */
  'aria-label'?: string;
}

/** Marks the selected option of a group. The parent keeps the selection. */
export const RadioButton = memo(function RadioButton({
  isSelected = false,
  disabled,
  onPress,
  'aria-label': label,
}: RadioButtonProps) {
  return (
    <PressableBox
      role="radio"
      accessible={true}
      aria-checked={isSelected}
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      hitSlop={HIT_SLOP}
    >
      <Icon
        name={isSelected ? 'radioOn' : 'radioOff'}
        color={isSelected ? 'surfaceAccent' : 'surfaceSecondary'}
      />
    </PressableBox>
  );
});
