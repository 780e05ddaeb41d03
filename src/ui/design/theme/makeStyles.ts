import { type ImageStyle, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import type { Theme } from '@/ui/design/theme/createTheme';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

type NamedStyles<T> = { [Name in keyof T]: ViewStyle | TextStyle | ImageStyle };

/** Number of results that each style hook caches per theme. */
const MAX_CACHED_STYLES = 24;

/**
 * Makes a view's style hook from a function of the theme and, where the view needs them, of its properties.
 *
 *     const useStyles = makeStyles(({ colors, spacing }, { isActive }: { isActive: boolean }) => ({
 *       row: { padding: spacing.sm, backgroundColor: isActive ? colors.surfaceAccent : undefined },
 *     }));
 *     const styles = useStyles({ isActive });
 *
 * Views with the same theme and the same property values share one result.
 */
export function makeStyles<T extends NamedStyles<T> | NamedStyles<unknown>, Props = void>(
  createStyles: (theme: Theme, props: Props) => T,
) {
  const remembered = new WeakMap<Theme, { props: unknown; styles: T }[]>();

  // biome-ignore lint/correctness/noComponentHookFactories: called once per module, when it loads
  return function useStyles(...[props]: undefined extends Props ? [props?: Props] : [props: Props]): T {
    const theme = useTheme();
    const results = remembered.get(theme) ?? [];
    const known = results.find((result) => isShallowEqual(result.props, props));
    if (known) return known.styles;

    const styles = StyleSheet.create(createStyles(theme, props as Props) as NamedStyles<T>) as T;
    remembered.set(theme, [{ props, styles }, ...results.slice(0, MAX_CACHED_STYLES - 1)]);
    return styles;
  };
}

function isShallowEqual(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (!isRecord(a) || !isRecord(b)) return false;
  const names = Object.keys(a);
  return (
    names.length === Object.keys(b).length &&
    names.every((name) => Object.hasOwn(b, name) && Object.is(a[name], b[name]))
  );
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;
