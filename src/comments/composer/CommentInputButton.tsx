import { PressableBox } from '@/ui/design/controls/PressableBox';
import { DeprecatedTextInput } from '@/ui/design/legacy/DeprecatedTextInput';
import { InputFooter, InputFrame } from './parts';

interface Props {
  onPress: () => void;
  placeholder?: string;
}

/**
 * Button that looks like the comment field. Shown to users who can't write comments yet, for example because they have
 * no profile.
 */
export function CommentInputButton({ onPress, placeholder = 'Create User Profile to Comment' }: Props) {
  return (
    <InputFooter>
      <PressableBox role="button" aria-label={placeholder} onPress={onPress}>
        <InputFrame>
          <DeprecatedTextInput
            placeholder={placeholder}
            // Shows the text on two lines if it doesn't fit on one.
            isChoice={true}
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
