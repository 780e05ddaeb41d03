import { View } from 'react-native';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';

const ICON_SIZE = 24;
/** Also where there is no check, so that all rows are equally high. */
const place = { width: ICON_SIZE, height: ICON_SIZE };

interface ChoiceListProps<Value extends string> {
  /** What a screen reader calls the list. */
  label: string;
  choices: readonly Value[];
  getText: (choice: Value) => string;
  selected: string;
  onSelect: (choice: Value) => void;
}

/** The values that a setting can take, with a check at the one it has. */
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
