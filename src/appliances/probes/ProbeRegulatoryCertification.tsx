/*
 * Shows the model and the certification ids of the user's registered probes. The page selects only
 * the addresses, in display order, and `CertifiedProbe` looks up the rest for each address.
 */
import { shallowEqual } from 'react-redux';
import { getProbeCertification } from '@/base/catalogue/probeCertification';
import { DecalTypeEnum } from '@/base/catalogue/probes';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { useProbeAssets } from '@/state/device/probeHooks';
import { accessoriesProbesSelector, probeSelector } from '@/state/device/probeSelectors';
import type { ProbeMap, ProbeRecord } from '@/state/device/types';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { ViewWrapper } from '@/ui/shared/screen/ViewWrapper';

/**
 * Returns the registered probes whose certification is shown, sorted by number. Probes without a printed design come
 * first.
 */
function getCertifiedProbes(probes: ProbeMap): ProbeRecord[] {
  // `filter` creates a new array, so sorting it in place doesn't touch the store. A probe without
  // a number counts as 0 and comes first.
  const registered = Object.values(probes)
    .filter((probe) => probe.registered)
    .sort((first, second) => (first.number ?? 0) - (second.number ?? 0));
  // Both groups keep the order by number. If probe 1 has the large white font and probe 3 has no
  // appearance, the result is 3, 1. A probe with any other decal type is in neither group and
  // isn't shown.
  return [
    ...registered.filter(({ appearance }) => !appearance),
    ...registered.filter(
      ({ appearance }) => appearance?.attributes?.decal_type === DecalTypeEnum.LargeWhiteFont,
    ),
  ];
}

/** Shows the certifications of the user's probes, as required by law. */
export function ProbeRegulatoryCertification() {
  const { t } = useTranslation('screens', { keyPrefix: 'probeRegulatoryCertification' });
  // The selector builds a new array on each call. `shallowEqual` compares the addresses one by
  // one, so the page only renders again when one of them or their order changes.
  const addresses = useAppSelector(
    (state) => getCertifiedProbes(accessoriesProbesSelector(state)).map(({ address = '' }) => address),
    shallowEqual,
  );
  return (
    <ViewWrapper
      navBar={<NavBar title={t('title')} leftComponent="backButton" hasBorderBottom={false} />}
      hasPaddingForChildren={false}
    >
      {addresses.map((address) => (
        <CertifiedProbe key={address} address={address} />
      ))}
    </ViewWrapper>
  );
}

/**
 * Renders up to three rows for a probe. The model row is always there, while an id that is missing
 * or blank gets no row.
 */
function CertifiedProbe({ address }: { address: string }) {
  const { t } = useTranslation('screens', { keyPrefix: 'probeRegulatoryCertification' });
  const { probeIcon } = useProbeAssets(address);
  const model = useAppSelector((state) => probeSelector(state, { probeAddress: address })?.model_number);
  const { fcc, ic } = getProbeCertification(model);
  // The values are selectable, so that a model or an id can be copied.
  const row = { hasPadding: true, actionTitleSize: 'big', actionTitleSelectable: true } as const;
  return (
    <>
      <DeprecatedListItem
        {...row}
        meta={<DeprecatedIcon {...probeIcon} size={24} />}
        description={t('model')}
        actionTitle={model}
      />
      {fcc && <DeprecatedListItem {...row} description={t('fccId')} actionTitle={fcc} />}
      {ic && <DeprecatedListItem {...row} description={t('ic')} actionTitle={ic} />}
    </>
  );
}
