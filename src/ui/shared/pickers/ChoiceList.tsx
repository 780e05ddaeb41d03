import { View } from 'react-native';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';

const ICON_SIZE = 24;
/**
 * Size of the area for the check mark. Rows without a check mark have the same area, so that all rows are equally high.
 */
const place = { width: ICON_SIZE, height: ICON_SIZE };

interface ChoiceListProps<Value extends string> {
  /** Accessibility name of the list. */
  label: string;
  choices: readonly Value[];
  getText: (choice: Value) => string;
  selected: string;
  onSelect: (choice: Value) => void;
}

/** The possible values of a setting, with a check mark at the current one. */
export const ChoiceList = <Value extends string>({
  label,
  choices,
  getText,
  selected,
  onSelect,
}: ChoiceListProps<Value>) => (
  <View role="radiogroup" aria-label={label}>
    {choices.map((choice) => (
      <DeprecatedListItem
        key={choice}
        role="radio"
        aria-checked={choice === selected}
        description={getText(choice)}
        numberOfLines={2}
        hasPadding={true}
        verticalPadding="medium"
        actionElement={
          <View style={place}>
            {choice === selected && <DeprecatedIcon name="check" size={ICON_SIZE} color="primary" />}
          </View>
        }
        onPress={() => onSelect(choice)}
      />
    ))}
  </View>
);
