import { BottomSheetScrollView, BottomSheetSectionList } from '@gorhom/bottom-sheet';
import type { ComponentProps } from 'react';
import { useKeyboardHeight } from '@/ui/design/controls/useKeyboardHeight';

/**
 * The scroll views for the content of drawers, older and newer ones. Their scrolling goes along with the sheet's drag;
 * the phone's own scroll views fight with it and stick.
 */
export const DrawerScrollView = BottomSheetScrollView;
export const DrawerSectionList = BottomSheetSectionList;

/** Its end can be scrolled out of the keyboard. */
export function DrawerKeyboardAwareScrollView({
  contentContainerStyle,
  ...rest
}: ComponentProps<typeof BottomSheetScrollView>) {
  const paddingBottom = useKeyboardHeight();
  return (
    <BottomSheetScrollView
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[contentContainerStyle, paddingBottom > 0 && { paddingBottom }]}
      {...rest}
    />
  );
}
