import { BottomSheetBackdrop, type BottomSheetBackdropProps } from '@gorhom/bottom-sheet';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useIsNew } from '@/ui/design/controls/useIsNew';

interface Props extends BottomSheetBackdropProps {
  /** The stops of the sheet at which it is there, and gone. */
  appearsOnIndex?: number;
  disappearsOnIndex?: number;
  pressBehavior: 'none' | 'close' | 'collapse';
}

/** The veil behind a sheet. Screen readers close the sheet by its handle, so the veil says nothing. */
export function SheetBackdrop({ pressBehavior, ...props }: Props) {
  const isNew = useIsNew();
  return (
    <BottomSheetBackdrop
      appearsOnIndex={0}
      disappearsOnIndex={-1}
      opacity={1}
      accessible={false}
      accessibilityRole={null}
      accessibilityLabel={null}
      // A double press opens the sheet, and doesn't close it again.
      pressBehavior={isNew && pressBehavior === 'close' ? 'none' : pressBehavior}
      {...props}
    />
  );
}

/** The sheet's surface. The library's own one tells screen readers of a slider "Bottom Sheet". */
export const SheetSurface = ({ style }: { style?: StyleProp<ViewStyle> }) => <View style={style} />;
