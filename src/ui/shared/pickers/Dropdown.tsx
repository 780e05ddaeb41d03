import type { ReactNode } from 'react';
import { Keyboard, View } from 'react-native';
import { Drawer } from '@/ui/design/controls/drawer/Drawer';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ChoiceList } from './ChoiceList';

interface DropdownProps<Value extends string> {
  choices: readonly Value[];
  /** Displayed text of a choice. Default: its value. */
  getText?: (choice: Value) => string;
  /** Empty if nothing is selected yet. */
  selected: Value | '';
  onSelect: (choice: Value) => void;
  /** Called when the user closes the list without choosing. */
  onCancel?: () => void;
  /** Placeholder, and accessibility name of the field. */
  placeholder: string;
  /** Renders the text field that opens the list. Pass `field` to it as its properties. */
  children: (field: object, isOpen: boolean) => ReactNode;
}

/**
 * A field that opens a list of choices instead of the keyboard. The list is in a drawer, so that enlarged texts fit.
 */
export function Dropdown<Value extends string>(props: DropdownProps<Value>) {
  const {
    choices,
    getText = (choice) => choice,
    selected,
    onSelect,
    onCancel,
    placeholder,
    children,
  } = props;
  const { value: isOpen, setTrue: open, setFalse: close } = useBoolean();
  const styles = useStyles();
  const text = selected && getText(selected);
  return (
    <>
      <PressableOpacity
        role="combobox"
        aria-expanded={isOpen}
        aria-label={text ? `${placeholder}: ${text}` : placeholder}
        onPress={() => {
          Keyboard.dismiss();
          open();
        }}
      >
        <View pointerEvents="none">{children({ isChoice: true, value: text, placeholder }, isOpen)}</View>
      </PressableOpacity>
      <Drawer
        isOpen={isOpen}
        onClose={() => {
          close();
          onCancel?.();
        }}
        backdropPressBehavior="close"
        backgroundStyle={styles.sheet}
      >
        <View style={styles.list}>
          <SpokenText role="heading">{placeholder}</SpokenText>
          <ChoiceList
            label={placeholder}
            choices={choices}
            getText={getText}
            selected={selected}
            onSelect={(choice) => {
              onSelect(choice);
              close();
            }}
          />
        </View>
      </Drawer>
    </>
  );
}

const useStyles = makeStyles(({ colors, spacing, safeAreaInsets }) => ({
  sheet: { backgroundColor: colors.surfacePrimaryCard },
  list: { paddingTop: spacing.sm, paddingBottom: safeAreaInsets.bottom + spacing.xs },
}));
