import { memo } from 'react';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

interface RadioButtonProps {
  isSelected?: boolean;
  disabled?: boolean;
  onPress?: () => void;
  /** The option that the mark stands for, as its row shows it. */
  'aria-label'?: string;
}

/** The mark of the chosen option of a group. Its row or its owner keeps the choice. */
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
