import { useRef } from 'react';
import { getNameForEndPrompt } from '@/devices/cooks/getNameForEndPrompt';
import { i18n } from '@/i18n/i18n';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { distinctNameSelector } from '@/state/device/selectors';
import { getCookEndScope } from '@/state/process/ending';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { InfoDrawerProps } from '@/ui/shared/dialogs/InfoDrawer';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useCloseDialogWithView } from '@/ui/shared/modal/useCloseDialogWithView';

interface Cook {
  deviceId: string;
  sessionId: string;
}

interface DialogTexts {
  title: string;
  text: string;
  /** Text of the button that ends the cook or recipe. */
  button?: string;
  /** Text of the button that lets the cook or recipe continue. */
  cancel: string;
}

export interface EndConfirmation extends DialogTexts {
  /** Name of the cook or recipe that would end. */
  name?: string;
  warning?: string;
}

/** Texts of the question before a cook ends, alone or with its recipe. */
export function getEndQuestionTexts(scope: ReturnType<typeof getCookEndScope>): DialogTexts {
  const t = i18n.bind('portal', 'endCookModal');
  const isOfRecipe = scope !== 'cook';
  return {
    title: t(isOfRecipe ? 'endRecipe' : 'title'),
    text: t(isOfRecipe ? 'endRecipeDescription' : 'description'),
    button: t('button2'),
    cancel: t('button1'),
  };
}

/** Converts the question to a drawer. Without `end` the drawer only explains. */
export const toEndDrawer = (
  { title, name, text, warning, button, cancel }: EndConfirmation,
  end?: () => void,
): InfoDrawerProps => ({
  title,
  subtitle: name,
  bodyText: text,
  subBodyText: warning,
  buttons: [
    ...(end
      ? [{ children: button, variant: 'destructivePrimary', closeOnPress: true, onPress: end } as const]
      : []),
    { children: cancel, variant: 'transparent', closeOnPress: true },
  ],
});

/**
 * Returns a function that asks before a cook, a recipe or a step ends for good. `about` identifies what would end. The
 * question closes when `about` changes.
 */
export function useConfirmation(about?: string | false) {
  const closeDialogWithView = useCloseDialogWithView(about);
  const isDialogOpen = useRef(false);
  return async (question: EndConfirmation, end: () => void) => {
    // Ignore a second press of the phone's back button while the question is opening.
    if (isDialogOpen.current) return;
    isDialogOpen.current = true;
    await closeDialogWithView(modalPortal.show('InfoDrawer', toEndDrawer(question, end))).promise;
    isDialogOpen.current = false;
  };
}

/**
 * Returns a function that asks for confirmation before the cook on the screen ends. Callers can replace some of the
 * texts.
 */
export function useEndConfirmation(cook: Cook): (end: () => void, texts?: Partial<DialogTexts>) => void {
  const { sessionId } = cook;
  const hasCook = useAppSelector((state) => !!uniqueProcessSelector(state, { processId: sessionId }));
  const showConfirmation = useConfirmation(hasCook && sessionId);
  return (end, texts) => {
    const state = getStore().getState();
    showConfirmation(
      {
        ...getEndQuestionTexts(getCookEndScope(state, cook)),
        ...texts,
        name: getNameForEndPrompt(state, cook),
      },
      end,
    );
  };
}

interface OfRecipe {
  /** Kind of appliance, which the texts may mention. */
  kind?: string;
  deviceId?: string;
}

/**
 * Returns a function that asks for confirmation before a recipe ends, or before the user leaves a step too soon. The
 * appliance may still be cooking for that step.
 */
export function useRecipeConfirmation(about?: string, { kind, deviceId }: OfRecipe = {}) {
  const showConfirmation = useConfirmation(about);
  return (
    question: 'skipTimer' | 'skipTimerAndCook' | 'skipCooking' | 'skipUnheard' | 'endRecipe',
    onConfirm: () => void,
  ) => {
    const t = i18n.bind('portal', 'guidedCooking');
    const texts = {
      title: t(`${question}.title`),
      name: distinctNameSelector(getStore().getState(), { deviceId }),
      text: t(`${question}.body`, { context: kind }),
      button: t(`${question}.button1`),
      cancel: t(`${question}.button2`),
    };
    showConfirmation(texts, onConfirm);
  };
}
