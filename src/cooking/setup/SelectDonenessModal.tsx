/*
 * Renders a dialog in which the user picks a doneness level and can tick an optional checkbox to
 * widen the choice. The level and the checkbox live in local state, so changing them reports
 * nothing to the caller. The primary button passes both to `onSelectDoneness` and then hides the
 * dialog, while the close button in the nav bar hides it and drops the pending choice. The
 * optional remove button calls `onRemoveSession` directly, without hiding the dialog here.
 */
import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { CheckboxRow } from '@/ui/shared/selectors/CheckboxRow';
import { usePressAfterRender } from '@/ui/shared/usePressAfterRender';
import { DonenessPicker, getMiddleIndex, toDonenessOption } from './DonenessPicker';

/** Lets the user change the doneness for one cook or for all. */
export function SelectDonenessModal({
  donenessOptions,
  initialSelectedIndex = 0,
  subtitle,
  hasRemoveOption = false,
  applyAllText,
  onSelectDoneness,
  onRemoveSession,
}: DialogProps['SelectDonenessModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'selectDonenessModal' });
  const hide = useDialogHide();
  const styles = useStyles();
  // With large texts the heading drops from `title1` to `title3` and the subtitle from `title3` to
  // `headline`, so that scaled headings take up less of the dialog.
  const isLarge = useHasLargeTexts();
  // Start at the middle level if the presets no longer contain the cook's level.
  const [index, setIndex] = useState(
    donenessOptions[initialSelectedIndex] ? initialSelectedIndex : getMiddleIndex(donenessOptions),
  );
  // Stays false when `applyAllText` is missing, because the checkbox that toggles it isn't
  // rendered then.
  const { value: isForAll, toggle } = useBoolean(false);
  // Reports a position in `donenessOptions`, not a temperature, so the caller must read it against
  // the same list. If level 3 is preselected and the user changes nothing, the caller gets `(3,
  // false)`.
  const save = usePressAfterRender(() => {
    onSelectDoneness(index, isForAll);
    hide();
  });
  // The footer sits outside the scroll view, so the buttons stay in place while the picker
  // scrolls.
  return (
    <View style={styles.dialog}>
      <NavBar leftComponent="closeButtonAlt" onBackButtonPress={hide} hasBorderBottom={false} />
      <ScrollView contentContainerStyle={styles.body} alwaysBounceVertical={false}>
        <View>
          <Typography role="heading" variant={isLarge ? 'title3' : 'title1'} textAlign="center">
            {t('title')}
          </Typography>
          {subtitle ? (
            <Typography variant={isLarge ? 'headline' : 'title3'} color="textSecondary" textAlign="center">
              {subtitle}
            </Typography>
          ) : null}
        </View>
        <DonenessPicker
          donenessOptions={donenessOptions.map(toDonenessOption)}
          selectedDonenessIndex={index}
          onChangeDoneness={setIndex}
          accessibilityLabel={t('title')}
        />
        {applyAllText ? (
          <View style={styles.forAll}>
            <CheckboxRow text={applyAllText} isChecked={isForAll} onPress={toggle} />
          </View>
        ) : null}
      </ScrollView>
      <ScreenFooter style={styles.buttons}>
        <Button variant="primary" size="large" onPress={save}>
          {t('footerButton1')}
        </Button>
        {hasRemoveOption && (
          <Button variant="destructivePrimary" size="large" onPress={onRemoveSession}>
            {t('footerButton2')}
          </Button>
        )}
      </ScreenFooter>
    </View>
  );
}

/**
 * `flexGrow` lets the body fill a tall screen and spread its parts, yet still grow past the screen
 * and scroll.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  dialog: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
  body: { flexGrow: 1, justifyContent: 'space-evenly', gap: spacing.sm, paddingVertical: spacing.sm },
  forAll: { alignItems: 'center', paddingHorizontal: spacing.sm },
  buttons: { gap: spacing.s, marginBottom: spacing.sm, paddingHorizontal: spacing.sm },
}));
