import { type ReactElement, type ReactNode, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { Button } from '@/ui/design/controls/Button';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export const doNothing = () => undefined;

/** Samples beside each other, as far as there is room. */
export function Row({ children }: { children: ReactNode }) {
  const { spacing } = useTheme();
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.s }}>
      {children}
    </View>
  );
}

/** Samples below each other. */
export function Column({ children }: { children: ReactNode }) {
  const { spacing } = useTheme();
  return <View style={{ gap: spacing.s }}>{children}</View>;
}

/** A sample that is as wide as the screen, whatever is around it. */
export const Wide = ({ children }: { children: ReactNode }) => (
  <ScrollView horizontal={true} showsHorizontalScrollIndicator={false}>
    {children}
  </ScrollView>
);

interface OpenerProps {
  /** Draws what opens and closes. */
  children: (isOpen: boolean, close: () => void) => ReactElement;
}

/** A button in front of something that lies over the screen. */
export function Opener({ children }: OpenerProps) {
  const [isOpen, setOpen] = useState(false);
  return (
    <View>
      <Button variant="tertiaryOnSurface" onPress={() => setOpen(true)}>
        Open
      </Button>
      {children(isOpen, () => setOpen(false))}
    </View>
  );
}
