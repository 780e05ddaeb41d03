import { useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { Description, DescriptionWrapper, TextButton } from './layout';

interface Props {
  children: string;
}

/** The first lines of what a recipe says of itself, and all of it for people who want to read more. */
export function Introduction({ children }: Props) {
  const [isReadMore, setReadMore] = useState(false);
  const [heights, setHeights] = useState({ shown: 0, whole: 0 });
  const keep =
    (name: keyof typeof heights) =>
    ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
      setHeights((known) => ({ ...known, [name]: layout.height }));
  // Heights are rounded to pixels.
  const isCut = heights.shown > 0 && heights.whole > heights.shown + 1;
  return (
    <DescriptionWrapper>
      <View>
        <Description isReadMore={isReadMore} onLayout={keep('shown')}>
          {children}
        </Description>
        {!isReadMore && (
          // No platform tells of a shortened text how long it is.
          <View aria-hidden={true} pointerEvents="none" style={styles.measure}>
            <Description isReadMore={true} onLayout={keep('whole')}>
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
