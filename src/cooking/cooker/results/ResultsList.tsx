/*
 * Renders a preset's results as a scrolling list of rows. A result with subresults becomes a
 * collapsible row, any other a plain one, and both draw their line through `ResultCard`. The list
 * holds no open state of its own: it reads `openCollapsibles` and reports each change with the
 * row's index, so the parent must store the change for a row to stay open.
 */
import { View } from 'react-native';
import type { DisplayResultOption } from '@/cooking/presets/calculatorResults';
import { toTitle } from '@/i18n/toTitle';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { CollapsibleItem } from '@/ui/shared/collapsible/CollapsibleItem';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Whether each row is open, keyed by the row's index. */
export type OpenRows = Readonly<Record<number, boolean>>;

interface Props {
  results: readonly DisplayResultOption[];
  /**
   * A row without an entry counts as closed, so an empty object is a valid start.
   */
  openCollapsibles: OpenRows;
  onCollapsedChange: (isOpen: boolean, index: number) => void;
}

/**
 * Open state goes by position while React keys go by name. If the results are reordered, the open
 * flags stay with the positions, and names must be unique within the list.
 */
export function ResultsList({ results, openCollapsibles, onCollapsedChange }: Props) {
  return (
    <DrawerScrollView>
      {results.map((result, index) =>
        result.subresults.length > 0 ? (
          <CollapsibleResultCard
            key={result.name}
            result={result}
            isOpen={openCollapsibles[index] ?? false}
            onCollapsedChange={(isOpen) => onCollapsedChange(isOpen, index)}
          />
        ) : (
          <PlainResultCard key={result.name} result={result} />
        ),
      )}
    </DrawerScrollView>
  );
}

function PlainResultCard({ result }: { result: DisplayResultOption }) {
  const { title, displayValue, info_title, info_description } = result;
  const explain = () =>
    modalPortal.show('InfoModal', { size: 'small', title: info_title, description: info_description });
  // Spreading a missing or empty `info_title` adds nothing, so such a row gets neither icon nor
  // button, even if it has an `info_description`.
  return (
    <ResultCard
      title={title}
      value={displayValue}
      {...(info_title && { iconName: 'infoSquare', iconColor: 'text', onIconPress: explain })}
    />
  );
}

interface CollapsibleCard {
  result: DisplayResultOption;
  isOpen: boolean;
  onCollapsedChange: (isOpen: boolean) => void;
}

/**
 * The arrow in the head only mirrors `isOpen`. It gets no `onIconPress`, so it is drawn as a bare
 * icon and not as a button inside the collapsible head.
 */
function CollapsibleResultCard({ result, isOpen, onCollapsedChange }: CollapsibleCard) {
  const styles = useStyles();
  const head = (
    <ResultCard
      title={result.title}
      value={result.displayValue}
      iconName={isOpen ? 'up' : 'down'}
      iconColor="primary"
    />
  );
  return (
    <CollapsibleItem open={isOpen} section={head} onCollapsedChange={onCollapsedChange}>
      <View style={styles.subresults}>
        {result.subresults.map(({ name, title, displayValue }) => (
          <ResultCard key={name} title={title} value={displayValue} />
        ))}
      </View>
    </CollapsibleItem>
  );
}

/**
 * The icon is a button only when `onIconPress` is given; without `iconName` nothing is drawn on
 * the right.
 */
interface Card {
  title: string | undefined;
  value: string | number;
  iconName?: AnyIconName;
  iconColor?: ColorName;
  onIconPress?: () => void;
}

/**
 * A missing title becomes an empty string, which both `toTitle` and the button's label can use.
 * The value goes through `String`, so a result of 0 is shown as "0".
 */
function ResultCard({ title = '', value, iconName, iconColor, onIconPress }: Card) {
  const getAccessibleName = useAccessibilityNames();
  const icon = iconName && <DeprecatedIcon name={iconName} size={24} color={iconColor} />;
  return (
    <DeprecatedListItem
      hasPadding={true}
      description={toTitle(title)}
      numberOfLines={2}
      isRightPriority={true}
      actionTitle={String(value)}
      actionTitleSize="big"
      actionElement={
        onIconPress ? (
          <PressableOpacity
            role="button"
            aria-label={`${getAccessibleName('about')} ${title}`}
            hitSlop={HIT_SLOP}
            onPress={onIconPress}
          >
            {icon}
          </PressableOpacity>
        ) : (
          icon
        )
      }
    />
  );
}

const useStyles = makeStyles(({ spacing }) => ({
  subresults: { width: '100%', paddingLeft: spacing.sm },
}));
