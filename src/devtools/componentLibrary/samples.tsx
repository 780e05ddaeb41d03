import { type ReactElement, type ReactNode, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { Button } from '@/ui/design/controls/Button';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export const doNothing = () => undefined;

/** Shows samples side by side and wraps them if they don't fit. */
export function SampleRow({ children }: { children: ReactNode }) {
  const { spacing } = useTheme();
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.s }}>
      {children}
    </View>
  );
}

export function SampleColumn({ children }: { children: ReactNode }) {
  const { spacing } = useTheme();
  return <View style={{ gap: spacing.s }}>{children}</View>;
}

/** Shows a sample that may be wider than the content around it. It scrolls sideways. */
export const WideSample = ({ children }: { children: ReactNode }) => (
  <ScrollView horizontal={true} showsHorizontalScrollIndicator={false}>
    {children}
  </ScrollView>
);

interface OpenerProps {
  /** Renders the view that the button opens. */
  children: (isOpen: boolean, close: () => void) => ReactElement;
}

/** A button that opens a sample on top of the screen. */
export function SampleOpener({ children }: OpenerProps) {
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
