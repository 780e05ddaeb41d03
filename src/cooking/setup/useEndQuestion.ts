import { useRef } from 'react';
import { getEndingName } from '@/devices/cooks/endingName';
import { i18n } from '@/i18n/i18n';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { distinctNameSelector } from '@/state/device/selectors';
import { getLoss } from '@/state/process/ending';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { InfoDrawerProps } from '@/ui/shared/dialogs/InfoDrawer';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useOwnDialog } from '@/ui/shared/modal/useOwnDialog';

interface Cook {
  deviceId: string;
  sessionId: string;
}

interface Words {
  title: string;
  text: string;
  /** On the button that ends it. */
  button?: string;
  /** On the other one. */
  cancel: string;
}

export interface EndQuestion extends Words {
  /** What would end. */
  name?: string;
  warning?: string;
}

/** What people read before a cook ends, alone or with its recipe. */
export function getEndWords(loss: ReturnType<typeof getLoss>): Words {
  const t = i18n.bind('portal', 'endCookModal');
  const isOfRecipe = loss !== 'cook';
  return {
    title: t(isOfRecipe ? 'endRecipe' : 'title'),
    text: t(isOfRecipe ? 'endRecipeDescription' : 'description'),
    button: t('button2'),
    cancel: t('button1'),
  };
}

/** The question as a drawer. Where there is nothing to `end` it only says why. */
export const toEndDrawer = (
  { title, name, text, warning, button, cancel }: EndQuestion,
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

/** Asks before something ends that can't be taken up again. The question goes when what it is `about` is another, or over. */
export function useQuestion(about?: string | false) {
  const own = useOwnDialog(about);
  const isAsking = useRef(false);
  return async (question: EndQuestion, end: () => void) => {
    // The phone's own back button may be pressed twice before the question is there.
    if (isAsking.current) return;
    isAsking.current = true;
    await own(modalPortal.show('InfoDrawer', toEndDrawer(question, end))).promise;
    isAsking.current = false;
  };
}

/** Asks before a cook that is on the screen ends. A view may have words of its own for that. */
export function useEndQuestion(cook: Cook): (end: () => void, words?: Partial<Words>) => void {
  const { sessionId } = cook;
  const isThere = useAppSelector((state) => !!uniqueProcessSelector(state, { processId: sessionId }));
  const ask = useQuestion(isThere && sessionId);
  return (end, words) => {
    const state = getStore().getState();
    ask({ ...getEndWords(getLoss(state, cook)), ...words, name: getEndingName(state, cook) }, end);
  };
}

interface OfRecipe {
  /** The texts may name it. */
  kind?: string;
  deviceId?: string;
}

/** Asks before a recipe ends, or leaves a step too soon, which its appliance may cook. */
export function useRecipeQuestion(about?: string, { kind, deviceId }: OfRecipe = {}) {
  const ask = useQuestion(about);
  return (
    question: 'skipTimer' | 'skipTimerAndCook' | 'skipCooking' | 'skipUnheard' | 'endRecipe',
    onConfirm: () => void,
  ) => {
    const t = i18n.bind('portal', 'guidedCooking');
    const words = {
      title: t(`${question}.title`),
      name: distinctNameSelector(getStore().getState(), { deviceId }),
      text: t(`${question}.body`, { context: kind }),
      button: t(`${question}.button1`),
      cancel: t(`${question}.button2`),
    };
    ask(words, onConfirm);
  };
}
