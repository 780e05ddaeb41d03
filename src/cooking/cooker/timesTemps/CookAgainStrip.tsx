/*
 * Lays out recent cooks side by side in a horizontal list, and reports a pressed one as its
 * choices together with its result. The first card is wrapped in a tooltip. While the store names
 * that tooltip as the current one, the row gets extra space at the top for it.
 */
import { ScrollView } from 'react-native';
import { useAppSelector } from '@/state/access/hooks';
import type { CookAgainEntry } from '@/state/history/types';
import { TooltipIdEnum } from '@/state/tooltip/actions';
import { currentTooltipIdSelector } from '@/state/tooltip/selectors';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Tooltip } from '@/ui/shared/tooltip/Tooltip';
import { CalculatorCookAgain } from './CalculatorCookAgain';
import type { CalculatorChoice } from './useCalculatorById';

interface Props {
  entries: readonly CookAgainEntry[];
  modelNumber: string;
  onPress: (choice: CalculatorChoice) => void;
}

/** Row of recent cooks that can be repeated. */
export function CookAgainStrip({ entries, modelNumber, onPress }: Props) {
  const hasHint = useAppSelector((state) => currentTooltipIdSelector(state) === TooltipIdEnum.CookAgain);
  const growth = useTextScale();
  // The space grows with the text: at a scale of 1.5 it is 195 points, and without the hint it is
  // 0.
  const styles = useStyles({ hintHeight: hasHint ? HINT_HEIGHT * growth : 0 });

  return (
    <ScrollView
      horizontal={true}
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
      contentContainerStyle={styles.cards}
    >
      {entries.map(({ result_node_id, result_node, selected_nodes = [] }, index) => {
        // Both the card and the press handler use this object, so a press returns the result that
        // the card shows.
        const choice = { selectedNodes: selected_nodes, resultNode: result_node?.data?.results };
        const card = (
          <CalculatorCookAgain
            key={result_node_id}
            results={choice.resultNode}
            selectedNodes={selected_nodes}
            modelNumber={modelNumber}
            onPress={() => onPress(choice)}
          />
        );
        // The key is repeated on the tooltip because React reads it from the outermost element of
        // each list item.
        return index === 0 ? (
          <Tooltip key={result_node_id} id={TooltipIdEnum.CookAgain} isShownAtOnce={true}>
            {card}
          </Tooltip>
        ) : (
          card
        );
      })}
    </ScrollView>
  );
}

const HINT_HEIGHT = 130;

/**
 * A hintHeight of 0 is falsy, so the usual padding applies when there is no hint.
 */
const useStyles = makeStyles(({ colors, spacing }, { hintHeight }: { hintHeight: number }) => ({
  strip: { flexGrow: 0, backgroundColor: colors.bgContent },
  cards: {
    gap: spacing.sm,
    paddingTop: hintHeight || spacing.s,
    paddingHorizontal: spacing.sm,
  },
}));
