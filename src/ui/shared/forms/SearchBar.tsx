/*
 * Puts the legacy text input between side margins and picks its icon by whether `value` is empty:
 * `search` without a handler, or `close` with the parent's `onPressIcon`. Because `rest` is spread
 * last, a caller's own `icon`, `iconLabel` or `returnKeyType` replaces the one set here.
 */
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { DeprecatedTextInput, type TextInputProps } from '@/ui/design/legacy/DeprecatedTextInput';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Older search field. Its icon calls `onPressIcon`, in which the parent must clear the text. */
export function SearchBar({ value, onPressIcon, ...rest }: TextInputProps) {
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  return (
    <View style={styles.margins}>
      <DeprecatedTextInput
        returnKeyType="search"
        autoCorrect={false}
        icon={value ? 'close' : 'search'}
        iconSize={25}
        iconColor="neutral"
        iconLabel={getAccessibleName('erase')}
        borderColor="text"
        value={value}
        onPressIcon={value ? onPressIcon : undefined}
        {...rest}
      />
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ margins: { marginHorizontal: spacing.sm } }));
