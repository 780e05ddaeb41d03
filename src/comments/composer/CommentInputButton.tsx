import { PressableBox } from '@/ui/design/controls/PressableBox';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { InputFooter, InputFrame } from './parts';

interface Props {
  onPress: () => void;
  placeholder?: string;
}

/** Stands in the place of the comment field, and leads to what must come before writing. */
export function CommentInputButton({ onPress, placeholder = 'Create User Profile to Comment' }: Props) {
  return (
    <InputFooter>
      <PressableBox role="button" aria-label={placeholder} onPress={onPress}>
        <InputFrame>
          <DeprecatedTextInput
            placeholder={placeholder}
            // The button around it says all.
            aria-hidden={true}
            tabIndex={-1}
            editable={false}
            touchable={false}
            borderless={true}
            icon="snapCamera"
            iconSize={24}
            iconColor="text"
          />
        </InputFrame>
      </PressableBox>
    </InputFooter>
  );
}
