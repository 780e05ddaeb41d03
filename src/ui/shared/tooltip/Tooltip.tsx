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
import { watchSight } from '../watchSight';
import { openPlace } from './places';
import { DEFAULT_TIP_CLOSE_TIMEOUT, getTooltip, type TooltipDetails } from './tooltips';
import { useShowTooltip } from './useShowTooltip';

const NOTHING: Partial<TooltipDetails> = {};

interface ManagedTooltipProps extends Omit<UnmanagedTooltipProps, 'isVisible'> {
  /** The hints that point at the children. Each is shown once in the life of an installation, one at a time. */
  id: TooltipId | readonly TooltipId[];
  /** The hint is due as soon as somebody sees the children. */
  isDue?: boolean;
}

export type TooltipProps = ManagedTooltipProps | (UnmanagedTooltipProps & { id?: undefined });

/** A view with a speech bubble beside it. Without an id its owner shows and hides the bubble. */
export function Tooltip({ id, ...rest }: TooltipProps) {
  return id ? <ManagedTooltip id={id} {...rest} /> : <UnmanagedTooltip {...rest} />;
}

/** What has the bubble now: a hint may have several places at once. */
let bearer: unknown;

const getCurrentId = () => currentTooltipIdSelector(getStore().getState());

const ManagedTooltip = memo(function ManagedTooltip({
  id,
  isDue = false,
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
  const hasNews = useAppSelector((state) => ids.some((own) => !shownTooltipIdsSelector(state).includes(own)));
  // A hint is worded by its screen. Most views have none at the moment, and needn't be drawn for another screen.
  const screenLocation = useAppSelector((state) => (currentId ? screenLocationSelector(state) : ''));
  const [visibleId, setVisibleId] = useState<TooltipId>();
  const target = useRef<ViewInstance>(null);

  const arrive = useEffectEvent(() => {
    const leave = openPlace(ids);
    const screen = screenLocationSelector(getStore().getState());
    for (const own of ids) if (getTooltip(own, screen).triggerOnFocus) triggerTooltip(own);
    if (isDue) for (const own of ids) show(own);
    return leave;
  });
  useEffect(() => {
    if (!isOpen || !hasNews || !target.current) return;
    let leave: (() => void) | undefined;
    const stopWatching = watchSight(
      target.current,
      (isInSight) => {
        leave?.();
        leave = isInSight ? arrive() : undefined;
      },
      true,
    );
    return () => {
      stopWatching();
      leave?.();
    };
  }, [isOpen, hasNews]);

  /** A person who goes to another screen has seen it. After a dialog it comes back. */
  const finish = useEffectEvent((seenId: TooltipId) => {
    if (!isCovered && getCurrentId() === seenId) clearId();
  });
  const { body, delay = 0, timeout } = currentId ? getTooltip(currentId, screenLocation) : NOTHING;
  useEffect(() => {
    if (!isOpen || !currentId) return;
    let isSeen = false;
    const timer = setTimeout(() => {
      if (bearer) return;
      isSeen = true;
      bearer = target;
      setVisibleId(currentId);
    }, delay * 1000);
    return () => {
      clearTimeout(timer);
      // One that is still to come waits until somebody comes back.
      if (!isSeen) return;
      bearer = undefined;
      setVisibleId(undefined);
      finish(currentId);
    };
  }, [isOpen, currentId, delay]);

  const goAway = useEffectEvent(() => {
    if (ids.some((own) => own === getCurrentId())) clearId();
  });
  // A hint that nothing is left of would keep all others away.
  useEffect(() => () => goAway(), []);

  const isVisible = visibleId !== undefined && visibleId === currentId;
  const text = body && t(body);
  const event = (attributes?: object): ClickEventParams => ({
    component_name: 'tool_tip',
    component_content: currentId,
    feature_code: 'tool_tip',
    extra_attributes: { text, ...attributes },
  });
  /** A person who presses what the hint points at has understood it. */
  const letPass = () => {
    if (isVisible) clearId();
    return false;
  };
  return (
    <>
      <View ref={target} collapsable={false} onStartShouldSetResponderCapture={letPass}>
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
