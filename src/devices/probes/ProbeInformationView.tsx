/*
 * Turns a probe record into rows of label and value, whose values can be selected for copying.
 */
import { useTranslation } from '@/i18n/useTranslation';
import type { ProbeRecord } from '@/state/device/types';
import { DeprecatedListItem } from '@/ui/design/legacy/DeprecatedListItem';

/** Shows the details of a probe that the maker's support asks for. */
export function ProbeInformationView({ probe }: { probe: ProbeRecord }) {
  const { t } = useTranslation('portal', { keyPrefix: 'probeActionsDrawer' });
  const rows = [
    ['serialNumber', probe.serial_number],
    ['macAddress', probe.address],
    ['hwVersion', probe.hw_version],
    ['fwVersion', probe.fw_version],
    ['hvin', probe.model_number],
  ] as const;
  // The label is both the translation key and the React key, so it must be unique. A missing value
  // leaves its row in place with an empty text.
  return rows.map(([label, value]) => (
    <DeprecatedListItem
      key={label}
      description={t(label)}
      actionTitle={String(value ?? '')}
      actionTitleSize="big"
      actionTitleSelectable={true}
    />
  ));
}
