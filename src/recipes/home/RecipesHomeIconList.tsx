import { memo } from 'react';
import { ScrollView } from 'react-native';
import { resizeIcon } from '@/cloud/graphql/media/images';
import type { FilterPreset, RecipeFilters, RecipesHomeSection } from '@/state/recipesHome/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useGridStyles } from '../lists/grid';
import { useHomeFilterTags } from '../search/filterTags';
import { IconTile } from './IconTile';
import { SectionHeader } from './SectionHeader';
import { useOpenSection } from './sectionSearch';
import { RECIPES_HOME_SHADOW_PADDING } from './sections';

/** A row of icons. Each of them opens a list of recipes. */
export const RecipesHomeIconList = memo(function RecipesHomeIconList({
  componentType: { title = '', filters, data = [] },
}: {
  componentType: RecipesHomeSection;
}) {
  const styles = useStyles();
  const { row } = useGridStyles();
  return (
    <>
      <SectionHeader title={title} />
      <ScrollView
        horizontal={true}
        showsHorizontalScrollIndicator={false}
        style={styles.tiles}
        contentContainerStyle={row}
      >
        {(data as FilterPreset[]).map((preset) => (
          <Preset key={preset.filter_preset_id} preset={preset} sectionFilters={filters} />
        ))}
      </ScrollView>
    </>
  );
});

interface PresetProps {
  preset: FilterPreset;
  /** Filters of the section. They replace the preset's filters of the same name. */
  sectionFilters?: RecipeFilters;
}

function Preset({ preset: { title, asset, filters }, sectionFilters }: PresetProps) {
  const openSection = useOpenSection();
  const defaultTags = useHomeFilterTags({ customFilters: { ...filters, ...sectionFilters } });
  if (!title || !asset || !filters) return null;
  return (
    <IconTile
      icon={{ uri: resizeIcon(asset) }}
      title={title}
      onPress={() => openSection({ title, defaultTags })}
    />
  );
}

const useStyles = makeStyles(() => ({
  // Moves the tiles up by the space for card shadows. They already have enough space above them.
  tiles: { marginTop: -RECIPES_HOME_SHADOW_PADDING, marginBottom: RECIPES_HOME_SHADOW_PADDING },
}));
