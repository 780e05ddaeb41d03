import { useIsFocused } from '@react-navigation/native';
import { memo, useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from '@/i18n/useTranslation';
import { logClick, logImpression } from '@/platform/analytics';
import type { ClickEventParams } from '@/platform/analytics/types';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { screenLocationSelector } from '@/state/screen/selectors';
import type { TooltipId } from '@/state/tooltip/actions';
import { currentTooltipIdSelector } from '@/state/tooltip/selectors';
import { UnmanagedTooltip, type UnmanagedTooltipProps } from '@/ui/design/legacy/tooltip/UnmanagedTooltip';
import { DEFAULT_TIP_CLOSE_TIMEOUT, getTooltip, type TooltipDetails } from './tooltips';

const NOTHING: Partial<TooltipDetails> = {};

interface ManagedTooltipProps extends Omit<UnmanagedTooltipProps, 'isVisible'> {
  /** The hints that point at the children. Each is shown once in the life of an installation, one at a time. */
  id: TooltipId | readonly TooltipId[];
}

export type TooltipProps = ManagedTooltipProps | (UnmanagedTooltipProps & { id?: undefined });

/** A view with a speech bubble beside it. Without an id its owner shows and hides the bubble. */
export function Tooltip({ id, ...rest }: TooltipProps) {
  return id ? <ManagedTooltip id={id} {...rest} /> : <UnmanagedTooltip {...rest} />;
}

const ManagedTooltip = memo(function ManagedTooltip({ id, ...rest }: ManagedTooltipProps) {
  const { t } = useTranslation('components', { keyPrefix: 'tooltip' });
  const { triggerTooltip, clearId } = useSliceActions('Tooltip');
  const isFocused = useIsFocused();
  const ids = typeof id === 'string' ? [id] : id;
  const currentId = useAppSelector((state) => ids.find((own) => own === currentTooltipIdSelector(state)));
  const screenLocation = useAppSelector(screenLocationSelector);
  const [visibleId, setVisibleId] = useState<TooltipId>();

  const considerAll = useEffectEvent(() => {
    for (const own of ids) if (getTooltip(own, screenLocation).triggerOnFocus) triggerTooltip(own);
  });
  useEffect(() => {
    if (isFocused) considerAll();
  }, [isFocused]);

  const { body, delay = 0, timeout } = currentId ? getTooltip(currentId, screenLocation) : NOTHING;
  useEffect(() => {
    if (!isFocused || !currentId) return;
    const timer = setTimeout(setVisibleId, delay * 1000, currentId);
    return () => clearTimeout(timer);
  }, [isFocused, currentId, delay]);

  const text = body && t(body);
  const event = (attributes?: object): ClickEventParams => ({
    component_name: 'tool_tip',
    component_content: currentId,
    feature_code: 'tool_tip',
    extra_attributes: { text, ...attributes },
  });
  return (
    <UnmanagedTooltip
      body={text}
      isVisible={visibleId !== undefined && visibleId === currentId}
      closeTimeout={timeout ?? DEFAULT_TIP_CLOSE_TIMEOUT}
      onClose={clearId}
      onMount={() => logImpression(screenLocation, event())}
      onUserClose={(elapsed) => logClick(screenLocation, event({ elapsed_time: elapsed }))}
      {...rest}
    />
  );
});
