import type { ReactNode } from 'react';
import { View } from 'react-native';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface ProgressAreaProps {
  /**
   * Whether nothing follows below: neither a button nor an error. The area then adds the safe area at the phone's lower
   * edge.
   */
  isLast: boolean;
  children: ReactNode;
}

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
