/*
 * Draws the filter icon button and dims it to 40% opacity while disabled, so that its state can be
 * seen.
 */
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';

interface Props {
  onPress: () => void;
  disabled?: boolean;
}

export const FilterButton = ({ onPress, disabled = false }: Props) => (
  <DeprecatedIconButton
    iconName="filter"
    size={24}
    color="text"
    accessibilityLabel="Filters"
    onPress={onPress}
    disabled={disabled}
    style={disabled && { opacity: 0.4 }}
  />
);
