import { useEffect } from 'react';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';

/**
 * Closes a drawer about a question that is over: the other person has answered it meanwhile, or taken it back. Whoever took
 * back one that was accepted would end the share.
 */
export function useEndWithQuestion({ isOver }: { isOver: boolean }): void {
  const hide = useDialogHide();
  useEffect(() => {
    if (isOver) hide();
  }, [isOver, hide]);
}
