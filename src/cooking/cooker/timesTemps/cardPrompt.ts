import { i18n } from '@/i18n/i18n';
import type { CalculatorNodeData } from '@/state/calculator/types';
import type { ModalButtonRecord } from '@/ui/design/legacy/ModalButton';

/** What is said before a choice counts. Each is also the name under which it is switched off. */
export type CalculatorCardModalType = 'indirectHeat';

interface Card {
  data: CalculatorNodeData | undefined;
  /** By the prompt's name. */
  doNotShowAgainMap?: Readonly<Record<string, boolean>>;
}

export const getCalculatorCardModalToOpen = ({
  data,
  doNotShowAgainMap = {},
}: Card): CalculatorCardModalType | null =>
  data?.is_indirect_heat && !doNotShowAgainMap.indirectHeat ? 'indirectHeat' : null;

interface Prompt {
  type: CalculatorCardModalType | undefined;
  onNextStep: () => void;
  onCancel: () => void;
}

interface CalculatorCardModalData {
  title: string;
  description: string;
  buttons: readonly ModalButtonRecord[];
  hasDoNotShowAgain: boolean;
}

export function getCalculatorCardModalData({
  type,
  onNextStep,
  onCancel,
}: Prompt): CalculatorCardModalData | undefined {
  if (type !== 'indirectHeat') return undefined;
  const t = i18n.bind('portal', 'calculatorCardModal');
  return {
    title: i18n.t('portal:indirectHeatInfoModal.title'),
    description: i18n.t('portal:presetIndirectHeatInfoModal.description'),
    buttons: [
      { text: t('back'), onPress: onCancel },
      { text: t('proceed'), color: 'primary', onPress: onNextStep },
    ],
    hasDoNotShowAgain: true,
  };
}
