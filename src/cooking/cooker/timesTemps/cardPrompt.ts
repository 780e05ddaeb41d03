import { i18n } from '@/i18n/i18n';
import type { CalculatorNodeData } from '@/state/calculator/types';
import type { ModalButtonRecord } from '@/ui/design/legacy/ModalButton';

/** Names of the confirmations that a choice may need. The user can turn off each of them. */
export type CalculatorCardModalType = 'indirectHeat';

interface Card {
  data: CalculatorNodeData | undefined;
  /** True for each confirmation that the user has turned off, keyed by name. */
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
