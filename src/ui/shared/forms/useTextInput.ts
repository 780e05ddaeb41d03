import { useState } from 'react';
import { getTextCount } from '@/base/text';
import { useTranslation } from '@/i18n/useTranslation';
import type { ColorName } from '@/ui/design/tokens/colors';

/** Maximum lengths in bytes of UTF-8, as the appliances count them. */
export const APPLIANCE_NAME_MAX_CHAR = 30;
export const PROBE_NAME_MAX_CHAR = 30;

interface TextInputOptions {
  /** Whether this is the name of an appliance or of a probe. */
  variant?: 'appliance' | 'probe';
  initialText?: string;
}

/**
 * State of a text field for the name of an appliance or a probe. Includes a text with the current and the maximum
 * length.
 */
export function useTextInput({ variant = 'appliance', initialText = '' }: TextInputOptions = {}) {
  const { t } = useTranslation('components', { keyPrefix: 'textInput' });
  const [text, setText] = useState(initialText);
  const maxCount = variant === 'probe' ? PROBE_NAME_MAX_CHAR : APPLIANCE_NAME_MAX_CHAR;
  const count = getTextCount(text);
  const isLimitExceed = count > maxCount;
  const countTextColor: ColorName = isLimitExceed ? 'error' : 'text';
  return {
    text,
    setText,
    isLimitExceed,
    isNameValid: text.trim() !== '' && !isLimitExceed,
    countText: t(isLimitExceed ? 'limitExceed' : 'countText', { count, maxCount }),
    countTextColor,
  };
}
