/*
 * Shows the choices that are open at one point of the preset tree, and passes the id of the chosen
 * one to selectNode. The first node decides the heading and the layout: a carousel for donenesses,
 * or else cards. A pressed card first goes through choose, which may hold the id back in a prompt
 * until the user proceeds, while the carousel selects directly. The scale is a further way to
 * choose among the cards. The open info and the pending prompt are local state, so they are lost
 * when the component is unmounted.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { ProbeTypeEnum } from '@/base/catalogue/probes';
import { normalizeCalculatorDoneness } from '@/cooking/presets/calculatorResults';
import { DonenessCarousel } from '@/cooking/setup/DonenessCarousel';
import { ProbeMeasurement } from '@/cooking/setup/ProbeMeasurement';
import { useAppSelector } from '@/state/access/hooks';
import type { CalculatorAppTree } from '@/state/calculator/types';
import { probeAttributesSelector } from '@/state/device/probeSelectors';
import { useTemperatureUnitSetting } from '@/state/settings/useSetting';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Header } from '@/ui/shared/screen/Header';
import { CalculatorCardModal, type CardPrompt } from './CalculatorCardModal';
import { getCalculatorCardModalToOpen } from './cardPrompt';
import { RegularSection } from './RegularSection';
import { TimesTempsInfoModal } from './TimesTempsInfoModal';
import type { TimesTempsState } from './useCalculatorById';
import { useChooseByWeight } from './useChooseByWeight';

interface Props extends Pick<TimesTempsState, 'isLoadingNodes' | 'promptsDoNotShowAgain'> {
  deviceId: string;
  probeAddress: string | undefined;
  nodes: readonly CalculatorAppTree[];
  selectNode: (nodeId: string) => void;
  openReconnectModal: (() => void) | undefined;
}

/** The choices on the current level of the preset tree. */
export function CalculatorLevel({ deviceId, probeAddress, nodes, selectNode, ...props }: Props) {
  const { colors } = useTheme();
  const tempUnit = useTemperatureUnitSetting().data?.tempUnit;
  // Stays undefined if the selector finds no attributes for the probe, and the measuring guide is
  // then left out.
  const probeType = useAppSelector((state) => probeAttributesSelector(state, { probeAddress })?.probe_type);
  const [isInfoOpen, setInfoOpen] = useState(false);
  // Holds the id of the pressed card while the confirmation is open. Undefined means that nothing
  // waits for an answer.
  const [prompt, setPrompt] = useState<CardPrompt>();
  const { openReconnectModal } = props;
  const weigh = useChooseByWeight({ deviceId, nodes, selectNode, openReconnectModal });

  // The section's fields are read from the first node, so the nodes must belong to the same
  // section. With an empty list the title is an empty string and the card layout is used.
  const { section_name: title = '', section_type, section_has_info } = nodes[0] ?? {};
  // Nothing is selected yet when a confirmation is needed. The modal gets selectNode as onProceed,
  // and closing it clears the prompt.
  function choose({ node_id: nodeId, data }: CalculatorAppTree) {
    const type = getCalculatorCardModalToOpen({ data, doNotShowAgainMap: props.promptsDoNotShowAgain });
    if (type) setPrompt({ type, nodeId });
    else selectNode(nodeId);
  }
  return (
    <View>
      <Header
        type="secondary"
        title={title.toUpperCase()}
        hasInfo={section_has_info}
        onInfoPress={() => setInfoOpen(true)}
        actionElement={props.isLoadingNodes && <Spinner color={colors.primary} />}
      />
      {section_type === 'carousel' ? (
        <DonenessCarousel
          data={normalizeCalculatorDoneness(nodes)}
          tempUnit={tempUnit}
          onDonenessPress={({ id }) => selectNode(id)}
        />
      ) : (
        <RegularSection nodes={nodes} onNodePress={choose} onScalePress={weigh} />
      )}
      {title === 'Thickness' && probeType === ProbeTypeEnum.MeasurementMark && <ProbeMeasurement />}
      <CalculatorCardModal prompt={prompt} closeModal={() => setPrompt(undefined)} onProceed={selectNode} />
      <TimesTempsInfoModal
        isOpen={isInfoOpen}
        closeModal={() => setInfoOpen(false)}
        childrenNodes={nodes}
        title={title}
      />
    </View>
  );
}
