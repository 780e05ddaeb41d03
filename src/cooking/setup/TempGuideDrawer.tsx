/*
 * Leads the user through two pages in one drawer, first a grid of foods and then the doneness
 * levels of the chosen food. The `food` state decides which page shows: undefined means the grid.
 * `press` opens the second page, or goes straight to `choose` if the food has a single level, and
 * the next button calls `choose` with the index from the picker. `choose` reports the temperatures
 * through `onSelect` and then hides the drawer.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { type GuideFood, guideIcons, TEMPERATURE_GUIDE } from '@/base/catalogue/temperatureGuide';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/design/controls/Button';
import { DrawerBase } from '@/ui/design/controls/drawer/DrawerBase';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { Fade } from '@/ui/shared/Fade';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { usePressAfterRender } from '@/ui/shared/usePressAfterRender';
import { DonenessPicker, getMiddleIndex } from './DonenessPicker';

/** Lets the user choose a cook's temperatures by food and doneness. */
export function TempGuideDrawer({ onSelect }: DialogProps['TempGuideDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'tempGuideDrawer' });
  // The names of foods and levels come from another namespace than the drawer's own texts, so the
  // two translators can't be swapped.
  const names = useTranslation('common', { keyPrefix: 'temperatureGuide' });
  const hide = useDialogHide();
  const styles = useStyles();
  const isLarge = useHasLargeTexts();
  const [food, setFood] = useState<GuideFood>();
  // Counts only while `food` is set. `press` replaces the initial 0 before a picker appears.
  const [index, setIndex] = useState(0);

  // The `?? {}` covers a level outside the list: the target temperature is then undefined, nothing
  // is reported and the drawer stays open. The level's name is passed as description only if there
  // was a choice, so a food with one level is reported by its own name alone.
  function choose(chosen: GuideFood, level: number) {
    const { targetTemp, removeTemp, nameKey } = chosen.doneness[level] ?? {};
    if (!targetTemp) return;
    onSelect({
      targetTemp,
      removeTemp,
      icon: chosen.icon,
      name: names.t(chosen.nameKey),
      description: nameKey && chosen.doneness.length > 1 ? names.t(nameKey) : undefined,
    });
    hide();
  }
  // Both states change in the same event, so React renders the picker once with a matching index.
  // Setting the index anew matters after going back: index 4 from a food with five levels would
  // lie outside a food with three.
  function press(pressed: GuideFood) {
    if (pressed.doneness.length === 1) return choose(pressed, 0);
    setIndex(getMiddleIndex(pressed.doneness));
    setFood(pressed);
  }

  // The button is rendered only with a food, but the check is needed to narrow the type for
  // `choose`.
  const next = usePressAfterRender(() => {
    if (food) choose(food, index);
  });

  // Both pages use this element. Its second line changes from the general description to the
  // food's name.
  const header = (
    <View style={styles.header}>
      <Typography role="heading" variant={isLarge ? 'title3' : 'title1'} textAlign="center">
        {t('title')}
      </Typography>
      <Typography variant={isLarge ? 'headline' : 'title3'} color="textSecondary" textAlign="center">
        {food ? names.t(food.nameKey) : t('description')}
      </Typography>
    </View>
  );
  // The two pages are both a `Fade` in the same place, so they need different keys. With equal
  // keys React would update the mounted one instead of mounting a new one, and the fade and scroll
  // state would carry over. The levels are also reshaped for the picker, which takes a translated
  // `name` and a `temp`. Going back clears just `food`, which is enough to return to the grid.
  return (
    <DrawerBase snapPoints={['90%']} enableDynamicSizing={false} disableBottomSheetView={true}>
      {food ? (
        <Fade key="doneness" style={styles.page}>
          <DrawerScrollView contentContainerStyle={styles.levels}>
            {header}
            <View style={styles.picker}>
              <DonenessPicker
                donenessOptions={food.doneness.map(({ nameKey, targetTemp, ...level }) => ({
                  ...level,
                  name: names.t(nameKey),
                  temp: targetTemp,
                }))}
                selectedDonenessIndex={index}
                onChangeDoneness={setIndex}
                backgroundGradientColor="surfacePrimaryCard"
                accessibilityLabel={names.t(food.nameKey)}
              />
            </View>
          </DrawerScrollView>
          <View style={styles.buttons}>
            <Button variant="primary" size="large" onPress={next}>
              {t('next')}
            </Button>
            <Button variant="tertiary" size="large" onPress={() => setFood(undefined)}>
              {t('back')}
            </Button>
          </View>
        </Fade>
      ) : (
        <Fade key="food" style={styles.page}>
          <DrawerScrollView>
            {header}
            <View style={styles.foods}>
              {TEMPERATURE_GUIDE.map((entry) => (
                <PressableOpacity key={entry.nameKey} onPress={() => press(entry)} style={styles.food}>
                  <Icon name={guideIcons[entry.icon]} size={40} color="textPrimary" />
                  <Typography variant="title3" textAlign="center">
                    {names.t(entry.nameKey)}
                  </Typography>
                </PressableOpacity>
              ))}
            </View>
          </DrawerScrollView>
          <View style={styles.buttons}>
            <Button variant="quaternary" size="large" onPress={hide}>
              {t('back')}
            </Button>
          </View>
        </Fade>
      )}
    </DrawerBase>
  );
}

/**
 * Two foods of 47% fill 94% of a row, so a third wraps, and `space-between` leaves the rest as the
 * gap between the columns. The bottom inset keeps the buttons clear of the system's area at the
 * screen edge.
 */
const useStyles = makeStyles(({ colors, spacing, safeAreaInsets }) => ({
  header: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
  page: { flex: 1 },
  levels: { flexGrow: 1 },
  picker: { flexGrow: 1, justifyContent: 'center' },
  foods: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: spacing.m,
    paddingHorizontal: spacing.sm,
    paddingBottom: spacing.sm,
  },
  food: {
    width: '47%',
    minHeight: 112,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.xs,
    padding: spacing.xs,
    borderRadius: spacing.sm,
    borderWidth: 0.5,
    borderColor: colors.borderPrimary,
    backgroundColor: colors.surfaceSecondaryCard,
  },
  buttons: { gap: spacing.s, padding: spacing.sm, paddingBottom: safeAreaInsets.bottom + spacing.s },
}));
