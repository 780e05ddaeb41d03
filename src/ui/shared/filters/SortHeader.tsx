import { useState } from 'react';
import { View } from 'react-native';
import type { AnyIconName } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedModal } from '@/ui/shared/dialogs/DeprecatedModal';
import { Picker } from '@/ui/shared/pickers/Picker';
import { Header } from '@/ui/shared/screen/Header';
import { usePressAfterRender } from '@/ui/shared/usePressAfterRender';

export interface SortOption {
  display: string;
  /** Value that is sent to the service. */
  value: string;
}

interface Props {
  sortOptions: readonly SortOption[];
  title: string;
  actionText?: string;
  /** Index of the current order. */
  selectedValue?: number;
  /** Called with the index of the chosen order, even if it hasn't changed. */
  onSort: (index: number) => void;
  /** Icon before the action's text. */
  icon?: AnyIconName;
}

const WHEEL_WIDTH = 240;
const centered = { flex: 1, alignItems: 'center', justifyContent: 'center' } as const;

/** Title of a list, with a button that shows and changes the order. */
export function SortHeader({ sortOptions, title, actionText, selectedValue = 0, onSort, icon }: Props) {
  const [isOpen, setOpen] = useState(false);
  const [chosen, setChosen] = useState(selectedValue);
  const close = () => setOpen(false);
  function open() {
    setChosen(selectedValue);
    setOpen(true);
  }
  const apply = usePressAfterRender(() => {
    onSort(chosen);
    close();
  });
  return (
    <View>
      <Header
        type="secondary"
        backColor="bgMain"
        title={title}
        actionText={actionText}
        actionColor="primary"
        icon={icon}
        onPressAction={open}
      />
      <DeprecatedModal
        isOpen={isOpen}
        size="large"
        title="SORT BY"
        onBackdropPress={close}
        buttons={[
          { text: 'cancel', onPress: close },
          { text: 'apply', color: 'primary', onPress: apply },
        ]}
      >
        <View style={centered}>
          <Picker
            items={sortOptions.map(({ display }) => display)}
            selectedIndex={chosen}
            onValueChange={setChosen}
            pickerWidth={WHEEL_WIDTH}
            accessibilityLabel="Sort by"
            isList={true}
          />
        </View>
      </DeprecatedModal>
    </View>
  );
}
