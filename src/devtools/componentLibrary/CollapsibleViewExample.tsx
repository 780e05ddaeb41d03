import { memo } from 'react';
import { View } from 'react-native';
import { Alert } from '@/ui/design/controls/Alert';
import { Button } from '@/ui/design/controls/Button';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { CollapsibleView } from '@/ui/shared/collapsible/CollapsibleView';

const CollapsibleViewExample = memo(function CollapsibleViewExample() {
  const { spacing } = useTheme();
  const { value: isOpen, toggle, setFalse: close } = useBoolean();
  return (
    <View style={{ gap: spacing.s }}>
      <Button variant="primary" onPress={toggle}>
        {isOpen ? 'Close Collapsible View' : 'Open Collapsible View'}
      </Button>
      <CollapsibleView isOpen={isOpen}>
        <Alert
          variant="warning"
          title="Example"
          body="Press the X to close"
          rightIcon={{ name: 'closeX', size: 16 }}
          rightIconLabel="Close"
          onRightIconPress={close}
        />
      </CollapsibleView>
    </View>
  );
});
export default CollapsibleViewExample;
