import { useEffect, useState } from 'react';
import { View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { TextInput } from '@/ui/design/controls/TextInput';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { PresetsSearch } from './PresetsSearch';

const FADE_DELAY_MS = 100;

interface Props {
  deviceCategoryId: string;
  modelNumber: string;
  /** Told each text as it is typed. */
  onSearch: (text: string) => void;
  closeSearch: () => void;
  onResultPress: (node: CalculatorAppTree) => void;
}

/** The search through the presets, in the place of the way through their tree. */
export function PresetSearchView({
  deviceCategoryId,
  modelNumber,
  onSearch,
  closeSearch,
  onResultPress,
}: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'presets' });
  const speak = useSpokenNames();
  const styles = useStyles();
  const [text, setText] = useState('');
  const [isDone, setDone] = useState(false);
  const { clearCalculatorSearch } = useSliceActions('Calculator');
  // What an earlier search has found isn't an answer to this one.
  useEffect(() => void clearCalculatorSearch(), [clearCalculatorSearch]);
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
            iconLabel={speak('erase')}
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
      {/* The field doesn't come in: browsers give no focus to what they don't show yet. */}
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
            onResultPress(node);
            closeSearch();
          }}
        />
      </Animated.View>
    </Animated.View>
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  view: { flex: 1 },
  bar: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, paddingHorizontal: spacing.sm },
  input: { flex: 1 },
}));
