/*
 * Lays out a dialog for typing a value: a bar with a close button, a scrollable body and a keypad
 * below it. The component keeps neither the value nor the state of the checkbox. Key presses go to
 * the caller's functions, and the caller passes the new value back as `children`, together with
 * any error message. The keypad is outside the scrolled area, so it stays in place when the body
 * is taller than its space.
 */
import { type ComponentRef, type ReactNode, useEffect, useRef } from 'react';
import { ScrollView, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { SpacingName } from '@/ui/design/tokens/spacing';
import { CheckboxRow } from './CheckboxRow';
import { Numpad } from './Numpad';
import { PillCard, type PillCardProps } from './PillCard';
import { SelectorTitle } from './SelectorTitle';

/** Options for the frame of a dialog in which the user types a value. */
export interface SelectorFrame {
  title?: string;
  titleColor?: ColorName;
  pillCard?: PillCardProps;
  /** Replaces the button "Clear". */
  navBarRightComponent?: React.ReactElement;
  /**
   * An empty text hides the row like a missing one. `isChecked` and `toggleIsChecked` then have no
   * effect.
   */
  checkboxText?: string;
  /**
   * Shown as it is, between the checkbox and `infoText`, which gets its text style here.
   */
  infoComponent?: ReactNode;
  /** Additional information: a text, or a view with a text. */
  infoText?: ReactNode;
  paddingTop?: SpacingName;
}

interface Props extends SelectorFrame {
  errorMessage?: string;
  /** Called by the button "Clear", which is hidden without this function. */
  onReset?: () => void;
  /**
   * Owned by the caller, which must update it when `toggleIsChecked` is called.
   */
  isChecked: boolean;
  toggleIsChecked: () => void;
  onNumberPress: (digit: string) => void;
  onBackspace: () => void;
  onSave: () => void;
  isSaveDisabled: boolean;
  /** View that shows the value. */
  children: ReactNode;
}

/**
 * Props that are not listed by name end up in `keypad` and go to the Numpad unchanged. If
 * `onReset` is given, the bar shows "Clear" even when there is also a `navBarRightComponent`.
 */
export function BaseSelectorModal({
  title = '',
  titleColor = 'textPrimary',
  errorMessage,
  pillCard,
  onReset,
  navBarRightComponent,
  checkboxText,
  isChecked,
  toggleIsChecked,
  infoComponent,
  infoText,
  paddingTop,
  children,
  ...keypad
}: Props) {
  const { t } = useTranslation('portal', { keyPrefix: 'selectorModal' });
  // Used here only for the close button, so this component does not itself close the dialog on
  // saving.
  const hide = useDialogHide();
  const { deviceInfo } = useTheme();
  const hasRoom = !useHasLargeTexts() && !deviceInfo.isSmallMobile;
  // A padding from the caller comes first. Otherwise large texts or a small phone give 's', and
  // undefined leaves the choice to the styles: 'l', or 'colossal' from the breakpoint `md`.
  const styles = useStyles({ paddingTop: paddingTop ?? (hasRoom ? undefined : 's') });
  // Scroll to the error message. With large texts it may be outside the visible part.
  const body = useRef<ComponentRef<typeof ScrollView>>(null);
  // Runs when the message changes, so the same message twice in a row scrolls only once, and
  // clearing it does not scroll. The top is the right place because SelectorTitle, the first view
  // in the body, receives the message.
  useEffect(() => {
    if (errorMessage) body.current?.scrollTo({ y: 0 });
  }, [errorMessage]);
  return (
    <View style={styles.dialog}>
      <NavBar
        leftComponent="closeButtonAlt"
        onBackButtonPress={hide}
        rightComponent={onReset ? { text: t('clear'), onPress: onReset } : navBarRightComponent}
        hasBorderBottom={false}
      />
      <ScrollView ref={body} contentContainerStyle={styles.body} showsVerticalScrollIndicator={false}>
        <View style={styles.value}>
          <SelectorTitle title={title} titleColor={titleColor} errorMessage={errorMessage} />
          {children}
          {pillCard && <PillCard {...pillCard} />}
        </View>
        <View style={styles.notes}>
          {checkboxText ? (
            <CheckboxRow text={checkboxText} isChecked={isChecked} onPress={toggleIsChecked} />
          ) : null}
          {infoComponent}
          {infoText ? (
            <Typography variant="callout" mode="medium" color="textSecondary">
              {infoText}
            </Typography>
          ) : null}
        </View>
      </ScrollView>
      <Numpad {...keypad} />
    </View>
  );
}

/**
 * `flexGrow` lets a short body fill the height, so `space-between` moves the notes down to the
 * keypad. A taller body scrolls, and `gap` still separates the value from the notes.
 */
const useStyles = makeStyles(
  ({ colors, spacing, breakpoints }, { paddingTop }: Pick<SelectorFrame, 'paddingTop'>) => ({
    dialog: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
    body: {
      flexGrow: 1,
      justifyContent: 'space-between',
      gap: spacing.sm,
      paddingTop: spacing[paddingTop ?? breakpoints.selectBreakpointValue({ base: 'l', md: 'colossal' })],
      paddingHorizontal: spacing.sm,
      paddingBottom: spacing.sm,
    },
    value: { alignItems: 'center' },
    notes: { gap: spacing.sm },
  }),
);
