import { useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { Description, DescriptionWrapper, TextButton } from './layout';

interface Props {
  children: string;
}

/** Shows the first lines of the description, and a button for the whole text if it is longer. */
export function Introduction({ children }: Props) {
  const [isReadMore, setReadMore] = useState(false);
  const [heights, setHeights] = useState({ shown: 0, whole: 0 });
  const storeHeight =
    (name: keyof typeof heights) =>
    ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
      setHeights((known) => ({ ...known, [name]: layout.height }));
  // Heights are rounded to pixels, so ignore a difference of one.
  const isCut = heights.shown > 0 && heights.whole > heights.shown + 1;
  return (
    <DescriptionWrapper>
      <View>
        <Description isReadMore={isReadMore} onLayout={storeHeight('shown')}>
          {children}
        </Description>
        {!isReadMore && (
          // An invisible copy of the whole text. No platform reports the full height of a text that is cut off.
          <View aria-hidden={true} pointerEvents="none" style={styles.measure}>
            <Description isReadMore={true} onLayout={storeHeight('whole')}>
              {children}
            </Description>
          </View>
        )}
      </View>
      {isCut && !isReadMore && <TextButton onPress={() => setReadMore(true)} />}
    </DescriptionWrapper>
  );
}

const styles = StyleSheet.create({
  measure: { position: 'absolute', top: 0, left: 0, right: 0, opacity: 0 },
});
