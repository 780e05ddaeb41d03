import { setStringAsync } from 'expo-clipboard';
import { memo, useContext, useEffect, useState } from 'react';
import { systemLog } from '@/base/log';
import { onBackButton } from '@/platform/backButton';
import { BackLayerContext } from '@/ui/design/controls/drawer/escape';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Typography, type TypographyProps } from '@/ui/design/theme/Typography';
import { UnmanagedTooltip } from './tooltip/UnmanagedTooltip';

interface SelectableTextProps extends Omit<TypographyProps, 'children' | 'onPress'> {
  children: string;
  /** What a tap does, as in a row that can be pressed as a whole. */
  onPress?: () => void;
}

/** A short press does nothing that a screen reader should promise. */
const noButton = { role: undefined };

/** The same in both languages. */
const COPY = 'Copy';

/** How screen readers on phones offer what a long press does. */
const actions = [{ name: 'longpress', label: COPY }];

/** Keys can't be held down as a finger can. */
const isByKey = (event: object) => 'key' in event;

/** A text that a long press offers to copy, as does the return key. */
export const SelectableText = memo(function SelectableText({
  children,
  onPress,
  ...rest
}: SelectableTextProps) {
  const [openedBy, setOpenedBy] = useState<'key' | 'touch'>();
  const show = () => setOpenedBy('touch');
  const hide = () => setOpenedBy(undefined);

  const isOpen = openedBy !== undefined;
  const layer = useContext(BackLayerContext);
  // Else Escape and the phone's back button would close the drawer that the text stands in.
  useEffect(() => {
    if (!isOpen) return;
    const stop = onBackButton(() => setOpenedBy(undefined), { layer });
    // The bubble goes by the same press of a key, before that is heard here.
    return () => void setTimeout(stop);
  }, [isOpen, layer]);

  const copy = () => {
    setStringAsync(children).catch((error) => systemLog.error('Text not copied:', error));
    hide();
  };
  return (
    <PressableOpacity
      {...noButton}
      activeOpacity={1}
      onPress={(event) => {
        if (isOpen) hide();
        else if (isByKey(event)) setOpenedBy('key');
        else onPress?.();
      }}
      onLongPress={show}
      accessibilityActions={actions}
      onAccessibilityAction={show}
    >
      <UnmanagedTooltip
        isVisible={isOpen}
        isCompact={true}
        buttonText={COPY}
        placement="outside-top"
        onPress={copy}
        onClose={hide}
        takesFocus={openedBy === 'key'}
      >
        <Typography ellipsizeMode="tail" {...rest}>
          {children}
        </Typography>
      </UnmanagedTooltip>
    </PressableOpacity>
  );
});
