import type { ReactNode } from 'react';
import { Keyboard, View } from 'react-native';
import { Drawer } from '@/ui/design/controls/drawer/Drawer';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { UnseenText } from '@/ui/design/controls/UnseenText';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ChoiceList } from './ChoiceList';

interface DropdownProps<Value extends string> {
  choices: readonly Value[];
  /** What stands for a choice; by default its value. */
  getText?: (choice: Value) => string;
  /** Empty before the first choice. */
  selected: Value | '';
  onSelect: (choice: Value) => void;
  /** Somebody has closed the choices and taken none. */
  onCancel?: () => void;
  /** Also what a screen reader calls the field. */
  placeholder: string;
  /** Draws the text field that the closed dropdown looks like. */
  children: (field: object, isOpen: boolean) => ReactNode;
}

/** A field that offers what can be chosen instead of a keyboard. */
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
          <UnseenText role="heading">{placeholder}</UnseenText>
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
