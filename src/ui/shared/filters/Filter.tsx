/*
 * Draws groups of tags, each below a title in capitals, and marks the chosen and the disabled
 * ones. It keeps no state: a press is reported to the parent, which returns a new selection
 * through the props. The raw name of a tag identifies it in comparisons and callbacks, while the
 * user sees the name that the display hook derives from it. The cast at the end keeps the type
 * parameter, which `memo` would lose.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import { Header } from '@/ui/shared/screen/Header';
import { DeprecatedTag } from '@/ui/shared/tag/DeprecatedTag';
import type { FilterItem, FilterSection, FilterTag } from './types';
import { useGetTagDisplayName } from './useGetTagDisplayName';

export interface FilterProps<Item extends FilterItem = FilterItem> {
  data: readonly FilterSection<Item>[];
  selectedTags: readonly FilterTag<unknown>[];
  /**
   * Reports a press on a chosen tag in the same way as on any other, so the parent must decide
   * whether to add or remove it. `item` is the object from `data`, with its additional properties.
   */
  onPressTag: (tag: Required<FilterTag<Item>>) => void;
  /** Tags that are shown but can't be changed. */
  disabledTags?: readonly FilterTag<unknown>[];
  /** Background colour of the titles. */
  color?: ColorName;
}

/** Key of an outdated group for appliances. The service may still send it, but the app doesn't show it. */
const HIDDEN_SECTION = 'devices';

const NO_TAGS: readonly FilterTag[] = [];

/** Groups of tags that filter a list. The parent keeps the selection. */
export const Filter = memo(function Filter<Item extends FilterItem>({
  data,
  selectedTags,
  onPressTag,
  disabledTags = NO_TAGS,
  color,
}: FilterProps<Item>) {
  const styles = useStyles();
  const getName = useGetTagDisplayName();
  return data
    .filter(({ key }) => key !== HIDDEN_SECTION)
    .map(({ key = '', title, tags }) => (
      <View key={key}>
        <Header type="secondary" title={title?.toUpperCase()} backColor={color} />
        <View style={styles.tags}>
          {tags.map((item) => {
            // The name is also the React key, so it should be unique within its group.
            const { name = '' } = item;
            // Ignores the group: a name that occurs in two groups is chosen or disabled in both.
            const isAmong = (others: readonly FilterTag<unknown>[]) => others.some(({ tag }) => tag === name);
            const isChosen = isAmong(selectedTags);
            return (
              <DeprecatedTag
                key={name}
                capitalize={false}
                color={isChosen ? 'primary' : 'lowEmphasis'}
                isChosen={isChosen}
                disabled={isAmong(disabledTags)}
                onPress={() => onPressTag({ section: key, tag: name, item })}
              >
                {getName(name, key)}
              </DeprecatedTag>
            );
          })}
        </View>
      </View>
    ));
}) as <Item extends FilterItem>(props: FilterProps<Item>) => React.ReactElement;

/**
 * Small phones get a different side margin from other devices.
 */
const useStyles = makeStyles(({ deviceInfo, spacing }) => ({
  tags: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing.s,
    paddingBottom: spacing.s,
    paddingHorizontal: deviceInfo.isSmallMobile ? spacing.m : spacing.sm,
  },
}));
