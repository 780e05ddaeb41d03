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
  /** Called when the user taps the text. Needed if the text is part of a row that can be pressed. */
  onPress?: () => void;
}

/** Removes the role of a button, because a tap on the text does nothing special. */
const noButton = { role: undefined };

/** Label of the button that copies the text. It is the same in both languages of the app. */
const COPY = 'Copy';

/** Lets users of screen readers on phones choose the long press as an action. */
const actions = [{ name: 'longpress', label: COPY }];

/** Whether the text was pressed with a key. Keys can't make a long press, so a normal press is enough. */
const isByKey = (event: object) => 'key' in event;

/** A text that the user can copy, with a long press or the return key. */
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
  // Close the "Copy" bubble on Escape or the phone's back button. Without this listener, they would close the drawer
  // around the text.
  useEffect(() => {
    if (!isOpen) return;
    const stop = onBackButton(() => setOpenedBy(undefined), { layer });
    // Keep listening until the current task has ended. The listener receives the key press that has closed the bubble
    // only after this clean-up. Without the listener, that key press would also close the drawer.
    return () => void setTimeout(stop);
  }, [isOpen, layer]);

  const copy = () => {
    setStringAsync(children).catch((error) => systemLog.error('Failed to copy a text:', error));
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
