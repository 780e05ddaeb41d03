import { memo, useState } from 'react';
import { FlatList, View } from 'react-native';
import { Tag } from '@/ui/design/controls/Tag';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { Typography } from '@/ui/design/theme/Typography';
import { useThemeType } from '@/ui/design/theme/themeType';
import { ThemeTypes } from '@/ui/design/tokens/names';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';
import type { LibraryEntry } from './componentsArray';
import { type LibrarySection, sections } from './sections';
import { useStyles } from './useStyles';

/** Shows all controls, shared views and pictures of the app with sample values, in the chosen theme. */
const ComponentLibrary = memo(function ComponentLibrary() {
  const { isLight, setTheme } = useThemeType();
  const [section, setSection] = useState<LibrarySection>(sections[0]);
  const gridColumns = useHasLargeTexts() ? 2 : 3;
  const columns = section.isGrid ? gridColumns : 1;
  const styles = useStyles({ columns });

  const renderEntry = ([name, sample]: LibraryEntry) =>
    section.isGrid ? (
      <View style={styles.cell}>
        {sample}
        <Typography variant="caption2" textAlign="center" style={styles.cellName}>
          {name}
        </Typography>
      </View>
    ) : (
      <View style={styles.card}>
        <Typography role="heading" variant="title3" color="textPrimary">
          {name}
        </Typography>
        <View style={styles.line} />
        <View style={styles.sample}>{sample}</View>
      </View>
    );

  return (
    <ViewWrapper
      isScrollable={false}
      navBar={
        <NavBar
          title="Component Library"
          leftComponent="backButton"
          rightComponent={{
            icon: 'brightness',
            accessibilityLabel: isLight ? 'Dark theme' : 'Light theme',
            onPress: () => setTheme(isLight ? ThemeTypes.DARK : ThemeTypes.LIGHT),
          }}
        />
      }
    >
      <FlatList
        // A mounted list can't change its number of columns. This key creates a new list for another number.
        key={`${section.title}.${columns}`}
        data={section.entries}
        keyExtractor={([name]) => name}
        renderItem={({ item }) => renderEntry(item)}
        numColumns={columns}
        // Limits the rendered entries. Otherwise, dozens of animations would play at the same time.
        windowSize={5}
        keyboardShouldPersistTaps="handled"
        ListHeaderComponent={
          <View style={styles.sections}>
            {sections.map((choice) => (
              <Tag
                key={choice.title}
                title={choice.title}
                hasBorder={true}
                color={choice === section ? 'surfaceAccentSecondary' : undefined}
                borderColor={choice === section ? 'borderAccent' : undefined}
                onPress={() => setSection(choice)}
              />
            ))}
          </View>
        }
        contentContainerStyle={styles.list}
      />
    </ViewWrapper>
  );
});
export default ComponentLibrary;
