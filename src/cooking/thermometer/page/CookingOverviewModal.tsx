/*
 * Lists the instructions before a cook, struck through, followed by the cook's own steps, and
 * scrolls once to the current step. Both lists share one sequence of indexes, in which the steps
 * start after the last instruction. Each row reports its layout under its index, and the row that
 * matches the current index triggers the scroll. Refs hold the scroll view and whether the scroll
 * has happened, since neither affects what is drawn.
 */
import { memo, useRef } from 'react';
import { type LayoutChangeEvent, ScrollView, type ScrollViewInstance, View } from 'react-native';
import { getPresetStepImageUrl } from '@/cooking/presets/presetResults';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { themeSelector } from '@/state/app/selectors';
import { probeModelVariantSelector } from '@/state/device/probeSelectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps, PreCookInstruction } from '@/ui/shared/modal/dialogProps';
import { OverviewStepText } from './OverviewStepText';
import { StepStatus } from './useThermometerOverview';

/**
 * Stands in if the caller passes no instructions, with the same reference on each render.
 */
const NONE: PreCookInstruction[] = [];
/** Distance of the current step from the top of the list, so that the end of the earlier steps stays visible. */
const SCROLL_MARGIN = 100;

/** All steps of a cook, including those that the preset asks for before it. Opens at the current step. */
export const CookingOverviewModal = memo(function CookingOverviewModal({
  steps,
  preCookInstructions = NONE,
  probeAddress,
}: DialogProps['CookingOverviewModal']) {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  const hide = useDialogHide();
  const getAccessibleName = useAccessibilityNames();
  const styles = useStyles();
  const list = useRef<ScrollViewInstance>(null);
  // A ref rather than state, because setting it must not cause a render and the next layout event
  // has to see the new value at once.
  const hasScrolled = useRef(false);
  // The theme and the probe's variant only serve to choose the pictures of the instructions.
  const theme = useAppSelector(themeSelector);
  const probeVariant = useAppSelector((state) => probeModelVariantSelector(state, { probeAddress }));

  // Index in the combined sequence. With two instructions and the current step at index 1 of the
  // steps, it is 3. With no instructions and no current step, it is -1, which matches no row, so
  // the list stays at the top.
  const current = preCookInstructions.length + steps.findIndex(({ status }) => status === StepStatus.Current);
  // Returns a layout handler for the row at an index. Layout positions are relative to the parent,
  // so the rows must stay direct children of the scroll view's content. Inside another view, their
  // y would no longer be a scroll offset.
  const scrollIfCurrent =
    (index: number) =>
    ({ nativeEvent }: LayoutChangeEvent) => {
      // Layout events come again when a row moves or changes its size, for example after the
      // device is rotated. Without the flag, each of them would pull the user back to the current
      // step.
      if (index !== current || hasScrolled.current) return;
      hasScrolled.current = true;
      // A row at y = 340 scrolls the list to 240. For a row at 60, the result would be -40, so it
      // is raised to 0.
      list.current?.scrollTo({ y: Math.max(0, nativeEvent.layout.y - SCROLL_MARGIN), animated: true });
    };

  // The navigation bar is outside the scroll view. It stays in place, and the rows' positions
  // don't include its height.
  return (
    <View style={styles.page}>
      <NavBar
        isTransparent={true}
        hasBorderBottom={false}
        leftComponent={{
          icon: 'accordionOpen',
          accessibilityLabel: getAccessibleName('close'),
          backgroundColor: 'surfaceSecondaryCard',
          onPress: hide,
        }}
      />
      <SpokenText role="heading" aria-level={1}>
        {t('cookingOverview')}
      </SpokenText>
      <ScrollView ref={list} contentContainerStyle={styles.content}>
        {preCookInstructions.map(({ title, description, image }, index) => {
          // There may be no picture for an instruction, in which case its row has only the texts.
          const uri = getPresetStepImageUrl({ image, theme, probeVariant });
          // Instructions use their own index, while the steps below add the number of instructions
          // to theirs. Both must agree with how `current` is calculated, or the list scrolls to
          // the wrong row.
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: steps are identified by their position
            <View key={index} onLayout={scrollIfCurrent(index)} style={styles.card}>
              <View style={styles.done}>
                <Typography variant="title3" color="textSecondary" style={styles.struck}>
                  {title}
                </Typography>
                <Typography color="textSecondary" style={styles.struck}>
                  {description}
                </Typography>
              </View>
              {uri ? <StyledImage source={{ uri }} resizeMode="contain" style={styles.picture} /> : null}
            </View>
          );
        })}
        {steps.map((step, index) => (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: steps are identified by their position
            key={index}
            onLayout={scrollIfCurrent(preCookInstructions.length + index)}
            style={[styles.card, step.status === StepStatus.Current && styles.current]}
          >
            <OverviewStepText step={step} hasDescription={true} />
          </View>
        ))}
      </ScrollView>
    </View>
  );
});

/**
 * The picture's size is fixed, so a row has its final height before the picture is loaded.
 * Otherwise, late pictures would push the current step away from the position to which the list
 * has scrolled. The bottom padding includes the safe area, so that the last step can be scrolled
 * clear of the screen's edge.
 */
const useStyles = makeStyles(({ colors, safeAreaInsets, spacing }) => ({
  page: { flex: 1, paddingTop: safeAreaInsets.top, backgroundColor: colors.surfacePrimaryBackground },
  content: { padding: spacing.sm, paddingBottom: safeAreaInsets.bottom + spacing.xl, gap: spacing.xs },
  card: { gap: spacing.xs, padding: spacing.sm },
  current: { borderRadius: spacing.radiiCornerRadius, backgroundColor: colors.surfaceTertiaryCard },
  done: { gap: spacing.xs },
  struck: { textDecorationLine: 'line-through' },
  picture: { width: 240, height: 120 },
}));
