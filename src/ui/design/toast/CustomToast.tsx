import { memo, useEffect, useRef } from 'react';
import { View } from 'react-native';
import { headings } from '@/platform/headings';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { useAnnounceMessage } from '@/ui/design/controls/useAnnounceMessage';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { type ToastRequest, toasts } from '@/ui/design/toast/toasts';

const MAX_WIDTH = 450;
const ICON_SIZE = 24;

/** The card of a toast, which is a short message at the top of the screen. */
export const CustomToast = memo(function CustomToast({ toast }: { toast: ToastRequest }) {
  const { text1, text2, onPress = toasts.hide, props: { type = 'regular', icon, count } = {} } = toast;
  const styles = useStyles({ hasCount: Boolean(count) });
  const isError = type === 'error';
  useAnnounceMessage([text1, text2].filter(Boolean).join('. '));
  const hasFocus = useRef(false);
  useEffect(
    () => () => {
      if (hasFocus.current) headings.restoreFocus();
    },
    [],
  );
  return (
    <PressableBox
      onPress={onPress}
      onFocus={() => {
        hasFocus.current = true;
      }}
      onBlur={() => {
        hasFocus.current = false;
      }}
      style={styles.card}
    >
      <View style={styles.row}>
        {icon && (
          <DeprecatedIcon
            name={icon}
            size={ICON_SIZE}
            count={count}
            color={isError ? 'textDestructionPrimary' : 'surfaceSecondary'}
          />
        )}
        <View style={styles.texts}>
          <Typography variant="subheadline">{text1}</Typography>
          {text2 ? (
            <Typography variant="caption1" color={isError ? 'textDestructionPrimary' : 'textAccent'}>
              {text2}
            </Typography>
          ) : null}
        </View>
      </View>
    </PressableBox>
  );
});

const useStyles = makeStyles(({ colors, dimensions, spacing }, { hasCount }: { hasCount: boolean }) => ({
  card: {
    width: dimensions.deviceWidth - spacing.ml,
    maxWidth: MAX_WIDTH,
    minHeight: spacing.massive,
    justifyContent: 'center',
    alignItems: 'center',
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.s,
    borderRadius: spacing.sm,
    backgroundColor: colors.surfacePrimaryCard,
    boxShadow: `0px 4px 4px ${colors.surfacePrimaryBackground}`,
    ...border(1, 'solid', colors.borderPrimary),
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: hasCount ? spacing.sm : spacing.s },
  texts: { flexShrink: 1, gap: spacing.xs },
}));
