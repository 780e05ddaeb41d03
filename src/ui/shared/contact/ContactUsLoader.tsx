/*
 * Draws a placeholder in the shape of a form: two headings, each followed by three fields, then a
 * gap and a last bar as high as a field.
 */
import { ScrollView, View } from 'react-native';
import { Loader } from '@/ui/design/skeleton/Loader';
import { SkeletonLoader } from '@/ui/design/skeleton/SkeletonLoader';
import { makeStyles } from '@/ui/design/theme/makeStyles';

const FIELD_HEIGHT = 48;

export function ContactUsLoader() {
  const styles = useStyles();
  // The list sets both the number of bars and their heights, so [48, 48, 160] gives two plain
  // fields and a tall one.
  const renderFields = (heights: number[]) => (
    <View style={styles.fields}>
      {heights.map((height, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the fields are never reordered
        <Loader key={index} variant="content" height={height} />
      ))}
    </View>
  );
  return (
    <SkeletonLoader>
      <ScrollView>
        <Loader variant="header1" />
        {renderFields([FIELD_HEIGHT, FIELD_HEIGHT, FIELD_HEIGHT])}
        <Loader variant="header1" />
        {renderFields([FIELD_HEIGHT, FIELD_HEIGHT, 160])}
        <View style={styles.gap} />
        <Loader variant="content" height={FIELD_HEIGHT} />
      </ScrollView>
    </SkeletonLoader>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  fields: { gap: spacing.m },
  gap: { height: 64 },
}));
