/** Removes a field that is 0 or NaN. A hub would count down from such an estimate. */
const withoutInvalid = <Fields extends object>(fields: Fields, name: string): Fields => {
  const value: unknown = (fields as Record<string, unknown>)[name];
  // A missing field passes, so the same object is returned.
  if (value !== 0 && !Number.isNaN(value)) return fields;
  const { [name]: _, ...others } = fields as Record<string, unknown>;
  return others as Fields;
};

/**
 * Cleans the cook's own estimate and that of each notification rule, where the field has another
 * name. The payload passed in is never changed: fields are dropped from copies.
 */
export function removeInvalidEstimatedTimes<Payload extends object | undefined>(payload: Payload): Payload {
  if (!payload) return payload;
  const cleaned = withoutInvalid(payload, 'estimated_cooking_time');
  const { cooking_state_notifications: rules } = cleaned as { cooking_state_notifications?: unknown };
  if (!Array.isArray(rules)) return cleaned;
  return {
    ...cleaned,
    cooking_state_notifications: rules.map((rule) => withoutInvalid(rule, 'estimated_time')),
  };
}
