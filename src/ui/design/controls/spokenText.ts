import { isValidElement, type ReactNode } from 'react';

/** The text that a control shows as its content, for a screen reader; nothing where the content makes its own. */
export function getSpokenText(content: ReactNode): string | undefined {
  if (typeof content === 'string' || typeof content === 'number') return String(content);
  if (Array.isArray(content)) return content.map(getSpokenText).filter(Boolean).join(' ') || undefined;
  return isValidElement<{ children?: ReactNode }>(content)
    ? getSpokenText(content.props.children)
    : undefined;
}
