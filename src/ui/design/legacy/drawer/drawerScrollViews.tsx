import { BottomSheetScrollView, BottomSheetSectionList, useBottomSheetInternal } from '@gorhom/bottom-sheet';
import type { ComponentProps } from 'react';
import { ScrollView } from 'react-native';
import { useKeyboardHeight } from '@/ui/design/controls/useKeyboardHeight';

/**
 * Scroll view for the content of all drawers. It works together with the dragging of the sheet, while the phone's own
 * scroll views conflict with it.
 */
export const DrawerScrollView = BottomSheetScrollView;
/** @public */
export const DrawerSectionList = BottomSheetSectionList;

/**
 * A scroll view that leaves space for the keyboard, so that the user can scroll the end of the content above it. It
 * also works outside of drawers, for content that screens and drawers share.
 */
export function DrawerKeyboardAwareScrollView({
  contentContainerStyle,
  ...rest
}: ComponentProps<typeof BottomSheetScrollView>) {
  const paddingBottom = useKeyboardHeight();
  const isInDrawer = useBottomSheetInternal(true) !== null;
  const List = (isInDrawer ? BottomSheetScrollView : ScrollView) as typeof BottomSheetScrollView;
  return (
    <List
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[contentContainerStyle, paddingBottom > 0 && { paddingBottom }]}
      {...rest}
    />
  );
}
