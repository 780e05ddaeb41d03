import { type ComponentProps, memo, type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { PRESSED_OPACITY } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { getSpokenText } from '@/ui/design/controls/spokenText';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { DeprecatedIcon } from './DeprecatedIcon';
import { useDeprecatedTheme } from './useDeprecatedTheme';

interface CheckBoxProps {
  /** Initial state. Later changes have no effect, because the check box keeps its own state. */
  value?: boolean;
  onChange?: (isChecked: boolean) => void;
  /** Whether a press on the label toggles the box, too. */
  isContentClickable?: boolean;
  children?: ReactNode;
  /** Accessibility name. Only needed if the label contains no plain text. */
  'aria-label'?: string;
}

const BOX_SIZE = 24;

export const CheckBox = memo(function CheckBox({
  value = false,
  onChange,
  isContentClickable = false,
  children,
  'aria-label': label = getSpokenText(children),
}: CheckBoxProps) {
  const [isChecked, setChecked] = useState(value);
  const toggle = () => {
    setChecked(!isChecked);
    onChange?.(!isChecked);
  };
  const control = {
    role: 'checkbox',
    'aria-checked': isChecked,
    'aria-label': label,
    onPress: toggle,
    activeOpacity: PRESSED_OPACITY,
    hitSlop: getHitSlop(BOX_SIZE),
  } as const;

  const content = children ? <ChildrenWrapper>{children}</ChildrenWrapper> : null;
  if (isContentClickable) {
    return (
      <PressableOpacity {...control} style={row}>
        <StyledCheckBox isChecked={isChecked} />
        {content}
      </PressableOpacity>
    );
  }
  return (
    <Wrapper>
      <PressableOpacity {...control}>
        <StyledCheckBox isChecked={isChecked} />
      </PressableOpacity>
      {content}
    </Wrapper>
  );
});

const row = { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' } as const;

export const Wrapper = (props: ComponentProps<typeof View>) => <View {...props} style={row} />;

export const StyledCheckBox = ({ isChecked }: { isChecked: boolean }) => (
  <DeprecatedIcon name={isChecked ? 'checkSquare' : 'square'} color="text" size={BOX_SIZE} />
);

export function ChildrenWrapper({ children }: { children: ReactNode }) {
  const { spacing } = useDeprecatedTheme();
  return (
    <View
      style={{
        flexDirection: 'row',
        flexWrap: 'wrap',
        flexShrink: 1,
        alignItems: 'center',
        marginLeft: spacing.sm,
      }}
    >
      {children}
    </View>
  );
}
