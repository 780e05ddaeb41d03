import { BottomSheetBackdrop, type BottomSheetBackdropProps } from '@gorhom/bottom-sheet';

interface Props extends BottomSheetBackdropProps {
  pressBehavior: 'none' | 'close';
}

/** The veil behind a sheet. Screen readers close the sheet by its handle, so the veil says nothing. */
export const SheetBackdrop = (props: Props) => (
  <BottomSheetBackdrop
    appearsOnIndex={0}
    disappearsOnIndex={-1}
    opacity={1}
    accessible={false}
    accessibilityRole={null}
    accessibilityLabel={null}
    {...props}
  />
);
