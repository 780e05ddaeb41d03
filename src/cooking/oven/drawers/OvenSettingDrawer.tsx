/*
 * Gives the pickers for temperature and time a common frame: a title, the wheels, and a button on
 * each side below them. The picker that uses it holds the chosen value and decides whether it is
 * valid; this drawer only knows disabledButton. Set calls onSet and then closes, while the left
 * button closes without calling onSet.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { DrawerBase } from '@/ui/design/controls/drawer/DrawerBase';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { usePressAfterRender } from '@/ui/shared/usePressAfterRender';

interface Props {
  title: string;
  /** The picker's wheels. */
  children: ReactNode;
  /**
   * Changes only the label of the left button. What clearing means is up to onLeftButtonPress.
   */
  hasClearButton?: boolean;
  /**
   * True while the wheels show a value that must not be set.
   */
  disabledButton: boolean;
  onSet?: () => void;
  onLeftButtonPress?: () => void;
}

/** Drawer with the wheels for one of the oven's settings. */
export function OvenSettingDrawer({
  title,
  children,
  hasClearButton = false,
  disabledButton,
  onSet,
  onLeftButtonPress,
}: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'toafCookSettings' });
  const styles = useStyles();
  const hide = useDialogHide();
  // Runs the caller's handler, if there is one, before the drawer closes. The value on the wheels
  // is dropped.
  const leave = () => {
    onLeftButtonPress?.();
    hide();
  };
  // Checks disabledButton again, besides disabling the button, so that a press that still gets
  // here neither reports an invalid value nor closes the drawer.
  const set = usePressAfterRender(() => {
    if (disabledButton) return;
    onSet?.();
    hide();
  });
  return (
    <DrawerBase backgroundStyle={styles.background}>
      <View style={styles.content}>
        <Typography role="heading" variant="title1" color="textPrimary" textAlign="center">
          {title}
        </Typography>
        {children}
        <View style={styles.buttons}>
          <Button variant="transparent" size="large" style={styles.button} onPress={leave}>
            {t(hasClearButton ? 'clearButton' : 'pickerLeftButton')}
          </Button>
          <Button
            variant="primary"
            size="large"
            style={styles.button}
            disabled={disabledButton}
            onPress={set}
          >
            {t('pickerRightButton')}
          </Button>
        </View>
      </View>
    </DrawerBase>
  );
}

/**
 * The bottom inset is added to the padding so that the buttons stay clear of the system's area at
 * the edge of the screen.
 */
const useStyles = makeStyles(({ colors, safeAreaInsets, spacing }) => ({
  background: { backgroundColor: colors.surfacePrimaryCard },
  content: {
    gap: spacing.m,
    paddingTop: spacing.s,
    paddingBottom: safeAreaInsets.bottom + spacing.sm,
    paddingHorizontal: spacing.sm,
  },
  buttons: { flexDirection: 'row', gap: spacing.s },
  button: { flex: 1 },
}));
