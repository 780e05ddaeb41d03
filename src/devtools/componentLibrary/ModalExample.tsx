import { memo } from 'react';
import { View } from 'react-native';
import { Button } from '@/ui/design/controls/Button';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import { Modal } from '@/ui/shared/dialogs/Modal';

const ModalExample = memo(function ModalExample() {
  const { colors } = useTheme();
  const { value: isOpen, setTrue: open, setFalse: close } = useBoolean();
  return (
    <View>
      <Button variant="primary" onPress={open}>
        Open Modal
      </Button>
      <Modal
        isOpen={isOpen}
        onClose={close}
        title="Modal Title"
        description="Modal description which is optional"
        buttons={[{ children: 'Close', variant: 'transparent', size: 'large', onPress: close }]}
      >
        <View
          style={{
            height: 200,
            alignItems: 'center',
            justifyContent: 'center',
            backgroundColor: colors.surfaceAccent6,
          }}
        >
          <Typography textAlign="center">Modal Content Example</Typography>
        </View>
      </Modal>
    </View>
  );
});
export default ModalExample;
