import { isValidElement, type ReactNode } from 'react';

/** Returns the plain text in a control's content, for its accessibility name. Undefined if there is none. */
export function getSpokenText(content: ReactNode): string | undefined {
  if (typeof content === 'string' || typeof content === 'number') return String(content);
  if (Array.isArray(content)) return content.map(getSpokenText).filter(Boolean).join(' ') || undefined;
  return isValidElement<{ children?: ReactNode }>(content)
    ? getSpokenText(content.props.children)
    : undefined;
}
