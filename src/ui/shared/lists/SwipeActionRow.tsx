import { type ReactNode, useRef } from 'react';
import { View } from 'react-native';
import ReanimatedSwipeable, { type SwipeableMethods } from 'react-native-gesture-handler/ReanimatedSwipeable';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';

interface SwipeAction {
  icon: AnyIconName;
  color: ColorName;
  /** What a screen reader says. */
  label: string;
  onPress: () => void;
}

interface Props {
  /** They lie behind the row, and a swipe to the left shows them. */
  rightActions: readonly SwipeAction[];
  /** The row is a card, whose own background hides them. */
  isCard?: boolean;
  children: ReactNode;
}

/** A row with actions that a swipe uncovers. Who reaches them by other means sees them, too. */
export function SwipeActionRow({ rightActions, isCard = false, children }: Props) {
  const styles = useStyles();
  const row = useRef<SwipeableMethods>(null);
  return (
    <ReanimatedSwipeable
      ref={row}
      // Sooner than a drawer around the row takes the finger for its own.
      dragOffsetFromRight={-4}
      overshootRight={false}
      childrenContainerStyle={!isCard && styles.content}
      renderRightActions={() => (
        <View style={styles.actions}>
          {rightActions.map(({ icon, color, label, onPress }) => (
            <PressableOpacity
              key={label}
              aria-label={label}
              onPress={onPress}
              onFocus={() => row.current?.openRight()}
              onBlur={() => row.current?.close()}
              style={styles.action}
            >
              <DeprecatedIcon name={icon} size={24} color={color} />
            </PressableOpacity>
          ))}
        </View>
      )}
    >
      {children}
    </ReanimatedSwipeable>
  );
}

const useStyles = makeStyles(({ colors }) => ({
  content: { backgroundColor: colors.bgContent },
  actions: { flexDirection: 'row' },
  action: { width: 64, alignItems: 'center', justifyContent: 'center' },
}));
