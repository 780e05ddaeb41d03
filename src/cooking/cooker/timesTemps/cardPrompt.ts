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
  return {
    title: 'INDIRECT HEAT ZONE',
    description:
      "This calculation includes creating an indirect heat zone. If you can't create an indirect heat zone on your grill, turn the burners as far down as possible when prompted to transfer to indirect heat.",
    buttons: [
      { text: 'BACK', onPress: onCancel },
      { text: 'PROCEED', color: 'primary', onPress: onNextStep },
    ],
    hasDoNotShowAgain: true,
  };
}
