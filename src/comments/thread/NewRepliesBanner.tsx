import { View } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { SpokenChange } from '@/ui/shared/SpokenChange';

interface Props {
  /** Number of new replies. The banner is hidden if it is 0. */
  count: number;
  onPress: () => void;
  onClose: () => void;
}

const HEIGHT = 30;
const ICON_SIZE = 12;

export function NewRepliesBanner({ count, onPress, onClose }: Props) {
  const styles = useStyles();
  const text = count > 0 ? `${count} New ${count > 1 ? 'Replies' : 'Reply'}` : undefined;
  return (
    <View pointerEvents="box-none" style={styles.place}>
      <SpokenChange text={text} />
      {text && (
        <View style={styles.pill}>
          <PressableOpacity onPress={onPress} hitSlop={getHitSlop(HEIGHT)} style={styles.text}>
            <DeprecatedIcon name="arrowDown" size={ICON_SIZE} color="bgContent" />
            <Typography variant="caption" color="bgContent">
              {text}
            </Typography>
          </PressableOpacity>
          <PressableOpacity
            accessibilityLabel="Close"
            onPress={onClose}
            hitSlop={{
              top: getHitSlop(ICON_SIZE),
              right: getHitSlop(ICON_SIZE),
              bottom: getHitSlop(ICON_SIZE),
            }}
          >
            <DeprecatedIcon name="close" size={ICON_SIZE} color="bgContent" />
          </PressableOpacity>
        </View>
      )}
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  place: { position: 'absolute', left: 0, right: 0, bottom: 120, alignItems: 'center' },
  pill: {
    minHeight: HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.s,
    paddingHorizontal: spacing.s,
    borderRadius: HEIGHT / 2,
    backgroundColor: colors.text,
  },
  text: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
}));
