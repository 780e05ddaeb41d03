import { forwardRef, type ReactElement, type Ref, useContext } from 'react';
import StyleSheet from 'react-native-web/dist/exports/StyleSheet';
import TextAncestorContext from 'react-native-web/dist/exports/Text/TextAncestorContext';
import { type Props, useElement } from './useElement';

/** Replaces the web library's `View` in browsers, because that one is slow: see `useElement`. */
const View = forwardRef<unknown, Props>((props, ref) => useView(props, ref));
View.displayName = 'View';
export default View;

/** Renders a view for components that extend it. `own` overrides `props`. */
export function useView(props: Props, ref: Ref<unknown>, own: Props = {}): ReactElement {
  const isInText = useContext(TextAncestorContext);
  const style = [styles.view$raw, isInText && styles.inText, own.style ?? props.style];
  return useElement(props, ref, 'div', { ...own, style });
}

/**
 * Default styles of a view, as on phones. The library writes a style whose name ends in `$raw` as a single CSS rule,
 * which all other styles override.
 */
const styles = StyleSheet.create({
  view$raw: {
    display: 'flex',
    flexDirection: 'column',
    flexBasis: 'auto',
    flexShrink: 0,
    alignContent: 'flex-start',
    alignItems: 'stretch',
    position: 'relative',
    zIndex: 0,
    boxSizing: 'border-box',
    minWidth: 0,
    minHeight: 0,
    margin: 0,
    padding: 0,
    border: '0 solid black',
    backgroundColor: 'transparent',
    listStyle: 'none',
    textDecoration: 'none',
  },
  inText: { display: 'inline-flex' },
});
