import { CaseReason, type SupportCase, type SupportDevice } from '@/state/help/types';
import { formatPhoneNumber } from '@/ui/shared/contact/phoneNumber';

/** Reasons for writing to support, in display order. */
export const caseReasons = Object.values(CaseReason);

/** Values that the user has entered or chosen. Unused fields may be undefined. */
export interface SupportForm {
  reason: SupportCase['reason'];
  description?: string;
  phone?: string;
  deviceName?: string;
}
export type SupportField = Exclude<keyof SupportForm, 'reason'>;

export const needsAppliance = ({ reason }: SupportForm) =>
  reason === CaseReason.HARDWARE_ISSUES || reason === CaseReason.CONNECTIVITY;

/** Returns the names to choose from, without duplicates. Support only receives the name of an appliance. */
export const getDeviceNames = (devices: readonly SupportDevice[]): string[] => [
  ...new Set(devices.flatMap(({ Name }) => Name || [])),
];

/**
 * Formats an American phone number. Returns a number with another country code or a leading zero, such as a British one,
 * as it was typed. Returns null if the text isn't a phone number.
 */
function formatAnyPhoneNumber(text: string): string | null {
  const isForeign = /^(\+[2-9]|0)\d{8,14}$/.test(text.replace(/[^\d+]/g, ''));
  return isForeign ? text : formatPhoneNumber(text);
}

/** Returns a field's text as it is formatted after the user leaves the field. */
export function formatField(field: SupportField, text = ''): string {
  const trimmed = text.trim();
  return (field === 'phone' && formatAnyPhoneNumber(trimmed)) || trimmed;
}

export const isFieldValid = (field: SupportField, text = ''): boolean =>
  field === 'phone' ? !text.trim() || formatAnyPhoneNumber(text) !== null : text.trim() !== '';

export const isFormValid = (form: SupportForm, hasAppliances: boolean): boolean =>
  isFieldValid('description', form.description) &&
  isFieldValid('phone', form.phone) &&
  (!needsAppliance(form) || !hasAppliances || isFieldValid('deviceName', form.deviceName));

/** Format the fields here, too: the user can press "Submit" while a field is in use. */
export const toSupportCase = ({ reason, description, phone, deviceName = '' }: SupportForm): SupportCase => ({
  reason,
  description: formatField('description', description),
  phone: phone === undefined ? undefined : formatField('phone', phone),
  device_name: deviceName,
});
