import { useIsFocused } from '@react-navigation/native';
import { memo, useEffect, useEffectEvent, useRef, useState } from 'react';
import { View, type ViewInstance } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { logClick, logImpression } from '@/platform/analytics';
import type { ClickEventParams } from '@/platform/analytics/types';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { screenLocationSelector } from '@/state/screen/selectors';
import type { TooltipId } from '@/state/tooltip/actions';
import { currentTooltipIdSelector, shownTooltipIdsSelector } from '@/state/tooltip/selectors';
import { useIsCovered } from '@/ui/design/controls/drawer/Coverable';
import { Bubble } from '@/ui/design/legacy/tooltip/Bubble';
import { UnmanagedTooltip, type UnmanagedTooltipProps } from '@/ui/design/legacy/tooltip/UnmanagedTooltip';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { watchVisibility } from '../watchVisibility';
import { DEFAULT_TIP_CLOSE_TIMEOUT, getTooltip, type TooltipDetails } from './tooltips';
import { useShowTooltip } from './useShowTooltip';
import { markTooltipTargetVisible } from './visibleTargets';

const NOTHING: Partial<TooltipDetails> = {};

interface ManagedTooltipProps extends Omit<UnmanagedTooltipProps, 'isVisible'> {
  /**
   * Ids of the hints that point at the children. Each hint is shown once per installation. Only one is visible at a
   * time.
   */
  id: TooltipId | readonly TooltipId[];
  /** Shows the hint as soon as the children are visible. */
  isShownAtOnce?: boolean;
}

export type TooltipProps = ManagedTooltipProps | (UnmanagedTooltipProps & { id?: undefined });

/** Shows a speech bubble that points at its children. Without an `id`, the parent shows and hides the bubble. */
export function Tooltip({ id, ...rest }: TooltipProps) {
  return id ? <ManagedTooltip id={id} {...rest} /> : <UnmanagedTooltip {...rest} />;
}

/** The view at which the visible hint points. A page may have several views for the same hint. */
let activeTarget: unknown;

const getCurrentId = () => currentTooltipIdSelector(getStore().getState());

const ManagedTooltip = memo(function ManagedTooltip({
  id,
  isShownAtOnce = false,
  disabled = false,
  children,
  ...rest
}: ManagedTooltipProps) {
  const { t } = useTranslation('components', { keyPrefix: 'tooltip' });
  const { triggerTooltip, clearId } = useSliceActions('Tooltip');
  const show = useShowTooltip();
  const { spacing } = useTheme();
  const isCovered = useIsCovered();
  const isOpen = useIsFocused() && !isCovered && !disabled;
  const ids = typeof id === 'string' ? [id] : id;
  const currentId = useAppSelector((state) => ids.find((own) => own === currentTooltipIdSelector(state)));
  const hasUnseenHint = useAppSelector((state) =>
    ids.some((own) => !shownTooltipIdsSelector(state).includes(own)),
  );
  // The text of a hint depends on the screen. Ignore the screen while there is no hint, so that the view doesn't render
  // again for each new screen.
  const screenLocation = useAppSelector((state) => (currentId ? screenLocationSelector(state) : ''));
  const [visibleId, setVisibleId] = useState<TooltipId>();
  const target = useRef<ViewInstance>(null);

  const arrive = useEffectEvent(() => {
    const leave = markTooltipTargetVisible(ids);
    const screen = screenLocationSelector(getStore().getState());
    for (const own of ids) if (getTooltip(own, screen).triggerOnFocus) triggerTooltip(own);
    if (isShownAtOnce) for (const own of ids) show(own);
    return leave;
  });
  useEffect(() => {
    if (!isOpen || !hasUnseenHint || !target.current) return;
    let leave: (() => void) | undefined;
    const stopWatching = watchVisibility(
      target.current,
      (isInWindow) => {
        leave?.();
        leave = isInWindow ? arrive() : undefined;
      },
      true,
    );
    return () => {
      stopWatching();
      leave?.();
    };
  }, [isOpen, hasUnseenHint]);

  /**
   * Ends a hint when the user goes to another screen. If a dialog has covered the hint, it returns after the dialog.
   */
  const finish = useEffectEvent((seenId: TooltipId) => {
    if (!isCovered && getCurrentId() === seenId) clearId();
  });
  const { body, delay = 0, timeout } = currentId ? getTooltip(currentId, screenLocation) : NOTHING;
  useEffect(() => {
    if (!isOpen || !currentId) return;
    let isSeen = false;
    const timer = setTimeout(() => {
      if (activeTarget) return;
      isSeen = true;
      activeTarget = target;
      setVisibleId(currentId);
    }, delay * 1000);
    return () => {
      clearTimeout(timer);
      // A hint that hasn't appeared yet stays due until the user returns.
      if (!isSeen) return;
      activeTarget = undefined;
      setVisibleId(undefined);
      finish(currentId);
    };
  }, [isOpen, currentId, delay]);

  const clearOwnHint = useEffectEvent(() => {
    if (ids.some((own) => own === getCurrentId())) clearId();
  });
  // End the hint of a removed view. Otherwise it would block all other hints.
  useEffect(() => () => clearOwnHint(), []);

  const isVisible = visibleId !== undefined && visibleId === currentId;
  const text = body && t(body);
  const event = (attributes?: object): ClickEventParams => ({
    component_name: 'tool_tip',
    component_content: currentId,
    feature_code: 'tool_tip',
    extra_attributes: { text, ...attributes },
  });
  /** Closes the hint when the user presses its target, and lets the press through. */
  const closeOnTargetPress = () => {
    if (isVisible) clearId();
    return false;
  };
  return (
    <>
      <View ref={target} collapsable={false} onStartShouldSetResponderCapture={closeOnTargetPress}>
        {children}
      </View>
      {isVisible && !disabled && (
        <Bubble
          target={target}
          body={text}
          offset={{ left: spacing.s, right: spacing.s }}
          closeTimeout={timeout ?? DEFAULT_TIP_CLOSE_TIMEOUT}
          onClose={clearId}
          onMount={() => logImpression(screenLocation, event())}
          onUserClose={(elapsed) => logClick(screenLocation, event({ elapsed_time: elapsed }))}
          {...rest}
        />
      )}
    </>
  );
});
