import { forwardRef, type MouseEvent, type ReactNode, useContext } from 'react';
import StyleSheet from 'react-native-web/dist/exports/StyleSheet';
import TextAncestorContext from 'react-native-web/dist/exports/Text/TextAncestorContext';
import { type Props, useElement } from './useElement';

type Press = ((event: MouseEvent) => void) | undefined;

/** Replaces the web library's `Text` in browsers, because that one is slow: see `useElement`. */
const Text = forwardRef<unknown, Props>((props, ref) => {
  const { numberOfLines, selectable, children } = props;
  const [onPress, onClick] = [props.onPress as Press, props.onClick as Press];
  const isInText = useContext(TextAncestorContext);
  const lines = Number(numberOfLines ?? 0);
  const own: Props = {
    style: [
      lines > 1 && { WebkitLineClamp: lines },
      isInText ? styles.inText$raw : styles.text$raw,
      lines === 1 && styles.oneLine,
      lines > 1 && styles.severalLines,
      props.style,
      selectable === true && styles.selectable,
      selectable === false && styles.notSelectable,
      onPress && styles.pressable,
    ],
  };
  if (!isInText && props.dir == null && props.lang == null) own.dir = 'auto';
  if (onPress && !onClick) {
    own.onClick = (event: MouseEvent) => {
      event.stopPropagation();
      onPress(event);
    };
  }
  // Only provide the context if the text contains elements. Most texts don't.
  if (!isInText && typeof children === 'object' && children) {
    own.children = <TextAncestorContext value={true}>{children as ReactNode}</TextAncestorContext>;
  }
  return useElement(props, ref, isInText ? 'span' : 'div', own);
});
Text.displayName = 'Text';
export default Text;

const text = {
  display: 'inline',
  position: 'relative',
  boxSizing: 'border-box',
  margin: 0,
  padding: 0,
  border: '0 solid black',
  backgroundColor: 'transparent',
  color: 'black',
  font: '14px System',
  listStyle: 'none',
  textAlign: 'start',
  textDecoration: 'none',
  whiteSpace: 'pre-wrap',
  wordWrap: 'break-word',
  // As on phones, a text is at most as wide as its row, and doesn't shrink to make space for its neighbours.
  flexShrink: 0,
  maxWidth: '100%',
};

/** The library writes a style whose name ends in `$raw` as a single CSS rule, which all other styles override. */
const styles = StyleSheet.create({
  text$raw: text,
  inText$raw: { ...text, color: 'inherit', font: 'inherit', textAlign: 'inherit', whiteSpace: 'inherit' },
  oneLine: {
    maxWidth: '100%',
    overflow: 'hidden',
    textOverflow: 'ellipsis',
    whiteSpace: 'nowrap',
    wordWrap: 'normal',
  },
  severalLines: {
    display: '-webkit-box',
    maxWidth: '100%',
    overflow: 'clip',
    textOverflow: 'ellipsis',
    WebkitBoxOrient: 'vertical',
  },
  selectable: { userSelect: 'text' },
  notSelectable: { userSelect: 'none' },
  pressable: { cursor: 'pointer' },
});
