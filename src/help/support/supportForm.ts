import { CaseReason, type SupportCase, type SupportDevice } from '@/state/help/types';
import { formatPhoneNumber } from '@/ui/shared/contact/phoneNumber';

/** In the order of the list. */
export const caseReasons = Object.values(CaseReason);

/** What was typed or chosen. A field that nobody has left yet may be absent. */
export interface SupportForm {
  reason: SupportCase['reason'];
  description?: string;
  phone?: string;
  deviceName?: string;
}
export type SupportField = Exclude<keyof SupportForm, 'reason'>;

export const needsAppliance = ({ reason }: SupportForm) =>
  reason === CaseReason.HARDWARE_ISSUES || reason === CaseReason.CONNECTIVITY;

/** The names to choose from. Two appliances may have the same one, which is all that the support learns of them. */
export const getDeviceNames = (devices: readonly SupportDevice[]): string[] => [
  ...new Set(devices.flatMap(({ Name }) => Name || [])),
];

/** How a field's text stands once the person has left it. */
export function tidy(field: SupportField, text = ''): string {
  const trimmed = text.trim();
  return (field === 'phone' && formatPhoneNumber(trimmed)) || trimmed;
}

export const isFieldValid = (field: SupportField, text = ''): boolean =>
  field === 'phone' ? !text.trim() || formatPhoneNumber(text) !== null : text.trim() !== '';

export const isFormValid = (form: SupportForm, hasAppliances: boolean): boolean =>
  isFieldValid('description', form.description) &&
  isFieldValid('phone', form.phone) &&
  (!needsAppliance(form) || !hasAppliances || isFieldValid('deviceName', form.deviceName));

/** "Submit" can be pressed while a field is still in use. */
export const toSupportCase = ({ reason, description, phone, deviceName = '' }: SupportForm): SupportCase => ({
  reason,
  description: tidy('description', description),
  phone: phone === undefined ? undefined : tidy('phone', phone),
  device_name: deviceName,
});
