import { View, type ViewProps, type ViewStyle } from 'react-native';
import type { Theme } from '@/ui/design/theme/createTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';

/** Returns a view with a default style. The `style` property can override it. */
export function createStyledView(createStyle: (theme: Theme) => ViewStyle) {
  const useStyles = makeStyles((theme) => ({ view: createStyle(theme) }));
  // biome-ignore lint/correctness/noComponentHookFactories: called once per view, when its module loads
  function StyledView({ style, ...rest }: ViewProps) {
    return <View {...rest} style={[useStyles().view, style]} />;
  }
  return StyledView;
}
