/*
 * Shows a search field with a cancel button, and below it the recent searches or the results. The
 * text is kept here, and both typing and a text picked from the list go through `search`, which
 * updates the field and tells the parent. The results don't come back through props:
 * `PresetsSearch` reads them from the store, which is why old ones are cleared when the view
 * opens.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { TextInput } from '@/ui/design/controls/TextInput';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { PresetsSearch } from './PresetsSearch';

/**
 * The list starts to fade in a little after the view has opened.
 */
const FADE_DELAY_MS = 100;

interface Props {
  deviceCategoryId: string;
  modelNumber: string;
  /** Called with the text each time it changes. */
  onSearch: (text: string) => void;
  closeSearch: () => void;
  /**
   * Called before `closeSearch`, so the parent has the chosen node by the time the search closes.
   */
  onResultPress: (node: CalculatorAppTree) => void;
}

/** Shows the search for presets instead of their tree. */
export function PresetSearchView({
  deviceCategoryId,
  modelNumber,
  onSearch,
  closeSearch,
  onResultPress,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  // Controls the field and also what is below it: while it is empty, the recent searches are
  // shown.
  const [text, setText] = useState('');
  // Set when the user submits the text, and reset when the field gets the focus again. So an empty
  // list during typing isn't reported as a search without results.
  const [isDone, setDone] = useState(false);
  const { clearCalculatorSearch } = useSliceActions('Calculator');
  // Remove the results of an earlier search.
  useEffect(() => void clearCalculatorSearch(), [clearCalculatorSearch]);
  // Used for typing, a recent search, a suggestion and a retry, so the field always shows the text
  // that is searched for.
  const search = (next: string) => {
    setText(next);
    onSearch(next);
  };
  return (
    <Animated.View exiting={FadeOut} style={styles.view}>
      <View style={styles.bar}>
        <View style={styles.input}>
          <TextInput
            autoFocus={true}
            value={text}
            placeholder={t('searchBarPlaceholder')}
            returnKeyType="done"
            icon={text ? 'close' : 'search'}
            iconLabel={getAccessibleName('erase')}
            onPressIcon={text ? () => setText('') : undefined}
            onChangeText={search}
            onFocus={() => setDone(false)}
            onSubmitEditing={() => setDone(true)}
          />
        </View>
        <PressableOpacity onPress={closeSearch} hitSlop={HIT_SLOP}>
          <Typography>{t('searchCancelButton')}</Typography>
        </PressableOpacity>
      </View>
      {/* The field above has no animation, since browsers can't focus an invisible field. */}
      <Animated.View entering={FadeIn.delay(FADE_DELAY_MS)} style={styles.view}>
        <PresetsSearch
          showHistory={!text}
          searchText={text}
          searchIsDone={isDone}
          deviceCategoryId={deviceCategoryId}
          deviceModelNumber={modelNumber}
          hasSafeAreaInsetsTop={false}
          handleSearch={search}
          handleResultPress={(node) => {
            // The order matters: the choice is reported while the search is still open, and then
            // the search is closed.
            onResultPress(node);
            closeSearch();
          }}
        />
      </Animated.View>
    </Animated.View>
  );
}

/**
 * `view` is used twice. It lets the whole search fill the screen, and the list take the height
 * that the bar leaves.
 */
const useStyles = makeStyles(({ spacing }) => ({
  view: { flex: 1 },
  bar: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingHorizontal: spacing.sm },
  input: { flex: 1 },
}));
