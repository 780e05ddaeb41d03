import type { ReactNode } from 'react';
import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface ProgressAreaProps {
  /** Nothing stands between the progress and the phone's lower edge. */
  isLast: boolean;
  children: ReactNode;
}

/** Where the progress of an update stands, above the button. */
export function ProgressArea({ isLast, children }: ProgressAreaProps) {
  const styles = useStyles({ isLast });
  return <View style={styles.area}>{children}</View>;
}

const useStyles = makeStyles(({ spacing, safeAreaInsets }, { isLast }: { isLast: boolean }) => ({
  area: {
    paddingHorizontal: spacing.sm,
    paddingBottom: isLast ? spacing.sm + safeAreaInsets.bottom : 0,
  },
}));
