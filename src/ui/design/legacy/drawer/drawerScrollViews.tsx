import { BottomSheetScrollView, BottomSheetSectionList, useBottomSheetInternal } from '@gorhom/bottom-sheet';
import type { ComponentProps } from 'react';
import { ScrollView } from 'react-native';
import { useKeyboardHeight } from '@/ui/design/controls/useKeyboardHeight';

/**
 * The scroll views for the content of drawers, older and newer ones. Their scrolling goes along with the sheet's drag;
 * the phone's own scroll views fight with it and stick.
 */
export const DrawerScrollView = BottomSheetScrollView;
/** @public */
export const DrawerSectionList = BottomSheetSectionList;

/** Its end can be scrolled out of the keyboard. What drawers share with screens may also stand in a screen. */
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
