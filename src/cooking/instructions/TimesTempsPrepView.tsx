/*
 * Lists preparation steps as cards that can be ticked, highlights the step to do next and scrolls
 * to it after each press. The ticks come in as a prop and a press goes out through `onStepPress`,
 * so a card changes only when the parent passes new ticks. Each row records its position on
 * layout, and `press` uses these positions to find where to scroll. A step can also carry a button
 * that opens the scale or an explanation of indirect heat.
 */
import { memo, type RefObject, useRef } from 'react';
import { View } from 'react-native';
import { getPresetStepImageUrl, getScaleText } from '@/cooking/presets/presetResults';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { themeSelector } from '@/state/app/selectors';
import { probeModelVariantSelector } from '@/state/device/probeSelectors';
import type { DeviceRecord } from '@/state/device/types';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { ColorName } from '@/ui/design/tokens/colors';
import { HIT_SLOP } from '@/ui/design/tokens/touch';
import { ChecklistCard } from '@/ui/shared/cards/ChecklistCard';
import { Tips } from '@/ui/shared/cards/Tips';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import {
  type CheckedSteps,
  getCurrentStepIndex,
  getInfoModalType,
  type PreparationStep,
  toggleStep,
} from './preparation';

/**
 * Shared default, so that a missing `steps` prop gives the same array on every render.
 */
const NONE: PreparationStep[] = [];
/** After a tick the list scrolls to the next step. This fraction of the screen's height stays free above it. */
const FREE_ABOVE = 0.2;

export interface TimesTempsPrepViewProps {
  steps?: readonly PreparationStep[];
  tip?: string;
  tipBgColor?: ColorName;
  checkedSteps: CheckedSteps;
  onStepPress: (index: number) => void;
  /** Appliance whose scale weighs the ingredients. */
  device?: DeviceRecord;
  /** Whether to show the scale's icon without opening the scale. */
  disableScale?: boolean;
  /** View that scrolls to the next step. Defaults to the list itself. */
  scrollRef?: RefObject<Scrollable | null>;
  /** Height of the content above the steps in `scrollRef`. */
  scrollExtraHeight?: number;
  isStepsCollapsible?: boolean;
  /** Probe whose model the animations show. */
  probeAddress?: string;
  onContentSizeChange?: (width: number, height: number) => void;
}

/**
 * The one method that `press` needs, so a parent can pass any view that offers it.
 */
interface Scrollable {
  scrollTo: (place: { y: number; animated: boolean }) => void;
}

/** Checklist of the steps before a cook. The parent keeps the ticks. */
export const TimesTempsPrepView = memo(function TimesTempsPrepView({
  steps = NONE,
  tip = '',
  tipBgColor = 'bgMain',
  checkedSteps,
  onStepPress,
  device,
  disableScale = false,
  scrollRef,
  scrollExtraHeight = 0,
  isStepsCollapsible = false,
  probeAddress,
  onContentSizeChange,
}: TimesTempsPrepViewProps) {
  const { t } = useTranslation('screens', { keyPrefix: 'thermometerResults' });
  const styles = useStyles();
  const { deviceHeight } = useTheme().dimensions;
  const theme = useAppSelector(themeSelector);
  const probeVariant = useAppSelector((state) => probeModelVariantSelector(state, { probeAddress }));
  // Used unless the parent passes `scrollRef`, as it does when the list is part of a longer page
  // that scrolls as a whole.
  const ownScroll = useRef<Scrollable>(null);
  // Top of each row by step index, filled in by `onLayout`. It is a ref because a new position has
  // to be remembered but needs no render.
  const offsets = useRef<Record<number, number>>({});
  // Undefined when no step is left or the list is empty, because the index is then negative. No
  // card is highlighted in that case.
  const current = steps[getCurrentStepIndex(steps, checkedSteps)];

  // Reports the press and scrolls to the step that is next after it. Taking a tick away scrolls
  // too, as that step may become the next one.
  function press(index: number) {
    onStepPress(index);
    // The parent's new ticks arrive with a later render, so the result of this press is worked out
    // here with the same `toggleStep`. Using `checkedSteps` as it is would find the step that was
    // just ticked.
    const next = getCurrentStepIndex(steps, toggleStep(checkedSteps, index));
    if (next < 0) return;
    // With a row at 600, 1000 above the list and a screen 800 high, the target is 600 + 1000 - 160
    // = 1440. For a row at 100 with nothing above, it would be -60, which is raised to 0 below.
    const y = (offsets.current[next] ?? 0) + scrollExtraHeight - FREE_ABOVE * deviceHeight;
    (scrollRef ?? ownScroll).current?.scrollTo({ y: Math.max(0, y), animated: true });
  }

  // Picks at most one button for a step. A weight comes first, so a step that has both a weight
  // and indirect heat gets the scale. A weight of 0 counts as none.
  function getAction({ data }: PreparationStep, isCurrent: boolean) {
    const target = data?.weight;
    if (target) {
      // Opens the scale with the step's weight as its target. Without a device the id is an empty
      // string.
      const weigh = () =>
        modalPortal.show('ScaleDrawer', {
          deviceId: device?.device_id ?? '',
          target,
          scaleText: getScaleText(target),
          context: 'times_temps_steps',
        });
      // Leaving out the handler keeps the icon in place but disables it and draws it in the weaker
      // color.
      return <StepAction name="scale" isCurrent={isCurrent} onPress={disableScale ? undefined : weigh} />;
    }
    return getInfoModalType(data) === 'indirect_heat' ? (
      <IndirectHeatInfo isCurrent={isCurrent} />
    ) : undefined;
  }

  return (
    <DrawerScrollView
      ref={ownScroll as never}
      contentContainerStyle={styles.content}
      onContentSizeChange={onContentSizeChange}
    >
      {steps.map((step, index) => {
        const isCurrent = !!current && step.description === current.description;
        const uri = getPresetStepImageUrl({ image: step.image, theme, probeVariant });
        return (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: steps are identified by their position
            key={index}
            onLayout={({ nativeEvent }) => {
              // The position is relative to the list's content, which is why `press` adds
              // `scrollExtraHeight` for a view that scrolls more than the list.
              offsets.current[index] = nativeEvent.layout.y;
            }}
            style={styles.step}
          >
            <ChecklistCard
              title={t('stepTitle', { number: index + 1 })}
              description={step.description}
              isChecked={!!checkedSteps[index]}
              isHighlighted={isCurrent}
              hasBorder={true}
              isCollapsible={isStepsCollapsible}
              image={uri ? { uri } : undefined}
              actionElement={getAction(step, isCurrent)}
              onPress={() => press(index)}
            />
          </View>
        );
      })}
      {tip ? (
        <View style={styles.tip}>
          <Tips content={tip} icon="cleanup" color="primary" backgroundColor={tipBgColor} disabled={true} />
        </View>
      ) : null}
    </DrawerScrollView>
  );
});

interface StepActionProps {
  name: 'scale' | 'infoSquare';
  isCurrent: boolean;
  /**
   * Name for screen readers. Without it the button is announced as the one for weighing, so any
   * other use has to pass its own.
   */
  label?: string;
  onPress?: () => void;
}

/**
 * Icon button inside a step's card. The strong color needs both the current step and a handler, so
 * a button on a later step looks weak but still works.
 */
function StepAction({ name, isCurrent, label, onPress }: StepActionProps) {
  const getAccessibleName = useAccessibilityNames();
  return (
    <PressableOpacity
      role="button"
      aria-label={label ?? getAccessibleName('weigh')}
      activeOpacity={0.8}
      disabled={!onPress}
      hitSlop={HIT_SLOP}
      onPress={onPress}
    >
      <DeprecatedIcon name={name} size={24} color={isCurrent && onPress ? 'text' : 'lowEmphasis'} />
    </PressableOpacity>
  );
}

/**
 * Opens the explanation in a separate dialog, so the checklist and its ticks stay as they are
 * behind it.
 */
function IndirectHeatInfo({ isCurrent }: { isCurrent: boolean }) {
  const { t } = useTranslation('portal', { keyPrefix: 'indirectHeatInfoModal' });
  const explain = () =>
    modalPortal.show('InfoModal', {
      title: t('title'),
      description: t('description'),
      buttons: [{ text: t('button'), closeOnPress: true }],
    });
  return <StepAction name="infoSquare" isCurrent={isCurrent} label={t('title')} onPress={explain} />;
}

const useStyles = makeStyles(({ spacing }) => ({
  content: { paddingHorizontal: spacing.sm, paddingBottom: spacing.sm },
  step: { alignItems: 'center', paddingTop: spacing.s },
  tip: { padding: spacing.sm },
}));
