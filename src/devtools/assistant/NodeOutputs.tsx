/*
 * Shows a section that opens and closes, with tabs for the raw texts behind a recipe. It holds two
 * pieces of state, whether the section is open and which tab is chosen, and the chosen tab selects
 * the subtitle, the text on display and the text to copy. The transcript is optional: if it is
 * empty, its tab and its mention in the header are left out.
 */
import { setStringAsync } from 'expo-clipboard';
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { systemLog } from '@/base/log';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Typography } from '@/ui/design/theme/Typography';
import { splitText } from './formats';
import { useRecipeCardStyles } from './useRecipeCardStyles';

/**
 * The names serve as keys of `outputs`, of `subtitles` and of the translated tab labels, so a new
 * tab needs an entry in each.
 */
type Tab = 'transcript' | 'extractor' | 'inferrer';

const subtitles = {
  transcript: 'transcript',
  extractor: 'nodeOutputsExtractorSubtitle',
  inferrer: 'nodeOutputsInferrerSubtitle',
} as const;

/** Shows the output of each stage in which the assistant made a recipe. */
export function NodeOutputs({ outputs }: { outputs: Record<Tab, string> }) {
  const { t } = useTranslation('screens', { keyPrefix: 'recipeAgentCard' });
  const styles = useRecipeCardStyles();
  // The choice of tab survives closing the section, because the state lives here and not in the
  // part that disappears.
  const [isOpen, setOpen] = useState(false);
  // The extractor's tab is the first choice, because it exists with and without a transcript.
  const [tab, setTab] = useState<Tab>('extractor');
  const tabs: readonly Tab[] = outputs.transcript
    ? ['transcript', 'extractor', 'inferrer']
    : ['extractor', 'inferrer'];

  // Copies the output as it was passed in, not the text on screen, which has gone through
  // `splitText` and shows '-' for an empty output. A failure is logged, and the user isn't told.
  const copy = () =>
    setStringAsync(outputs[tab]).catch((error) => systemLog.error('Output not copied:', error));

  return (
    <View style={styles.block}>
      <PressableOpacity
        accessibilityLabel={t('nodeOutputs')}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={styles.line}
      >
        <Typography variant="subheadline">≡</Typography>
        <View style={styles.fill}>
          <Typography variant="subheadline" mode="medium">
            {t('nodeOutputs')}
          </Typography>
          <Typography variant="caption1" color="textSecondary">
            {outputs.transcript ? '(Transcript, Extractor, Inferrer)' : '(Extractor, Inferrer)'}
          </Typography>
        </View>
        <Typography variant="caption1" color="textSecondary">
          {isOpen ? '▲' : '▼'}
        </Typography>
      </PressableOpacity>
      {isOpen && (
        <>
          <View role="tablist" style={[styles.row, { columnGap: 16 }]}>
            {tabs.map((name) => (
              <PressableOpacity
                key={name}
                role="tab"
                aria-selected={name === tab}
                onPress={() => setTab(name)}
                style={[styles.tab, name === tab && styles.chosenTab]}
              >
                <Typography variant="subheadline" color={name === tab ? 'textAccent' : 'textSecondary'}>
                  {t(name)}
                </Typography>
              </PressableOpacity>
            ))}
          </View>
          <View style={styles.row}>
            <Typography variant="caption1" color="textSecondary" style={styles.fill}>
              {t(subtitles[tab])}
            </Typography>
            <Button variant="quaternary" size="mini" onPress={copy}>
              {t('downloadJson')}
            </Button>
          </View>
          <ScrollView nestedScrollEnabled={true} style={styles.output}>
            <Typography variant="caption1" style={[styles.outputText, styles.monospaced]}>
              {splitText(outputs[tab] || '-')}
            </Typography>
          </ScrollView>
        </>
      )}
    </View>
  );
}
