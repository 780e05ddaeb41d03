import { View } from 'react-native';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { DeprecatedTextInput, type TextInputProps } from '@/ui/design/legacy/DeprecatedTextInput';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** The older search field. Its icon empties it: the owner does so by `onPressIcon`. */
export function SearchBar({ value, onPressIcon, ...rest }: TextInputProps) {
  const speak = useSpokenNames();
  const styles = useStyles();
  return (
    <View style={styles.margins}>
      <DeprecatedTextInput
        returnKeyType="search"
        autoCorrect={false}
        icon={value ? 'close' : 'search'}
        iconSize={25}
        iconColor="neutral"
        iconLabel={speak('erase')}
        borderColor="text"
        value={value}
        onPressIcon={value ? onPressIcon : undefined}
        {...rest}
      />
    </View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({ margins: { marginHorizontal: spacing.sm } }));
